/*
 * Opens and shuts the doors, hood and trunk of a Clerk, some moved by their own opening and some
 * hanging loose after ActivatePhysics. Each test first sets the car to fully assembled and lets it
 * run for a tenth of a second, then opens a part and steps time on. DegreesOpen turns the rotation
 * of a door into an angle from its closed position, which is what the tests compare.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class DoorTests
{
    // On the road an open door hangs loose. A hard kick must not tear it off, and struts keep hood and trunk up.
    [Theory]
    [InlineData("door fl", 35, 66)]
    [InlineData("door rr", 35, 66)]
    [InlineData("hood", 45, 58)]
    [InlineData("trunk", 50, 64)]
    public void ALooseDoorSwingsOnItsHinge(string place, float least, float most)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.Run(0.1f);
        var part = (DoorCarPart)car.Part(place);
        Vector3 hinge = part.Transform.Position;
        part.door!.ActivatePhysics();
        part.OpenOrClose();

        // The widest angle catches a door that swung too far and fell back, which the angle at the
        // end would hide.
        float widest = 0;
        for (int i = 0; i < 60; i++)
        {
            car.Run(0.05f);
            widest = Math.Max(widest, DegreesOpen(part.door));
            Assert.True(Vector3.Distance(hinge, part.Transform.Position) < 0.001f);
        }

        Assert.InRange(widest, least, most);
        Assert.InRange(DegreesOpen(part.door), least, most);
        part.OpenOrClose();
        car.Run(0.5f);
        // The cast cuts off fractions, so anything below one degree counts as shut.
        Assert.Equal((0, false), ((int)DegreesOpen(part.door), part.Flags.isOpen));
    }

    [Fact]
    public void ALooseLidStaysOnItsCarWhenThatIsPutOnASlope()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.Run(0.1f);
        var lid = (DoorCarPart)car.Part("trunk");
        lid.door!.ActivatePhysics();
        lid.OpenOrClose();
        car.Run(2);
        (car.View.Rb.HasGravity, car.View.Rb.Motion) = (false, Motion.Dynamic);

        // Without gravity the car does not drop from its tilted place in the air while the lid is
        // watched. The lid was open and at rest before and has to stay in range from the first
        // steps after the jump.
        car.View.WarpNow(new Vector3(300, 50, 500), Angles.ToRotation(new Vector3(30, 115, 0)));

        for (int i = 0; i < 20; i++)
        {
            car.Run(0.05f);
            Assert.InRange(DegreesOpen(lid.door), 50, 66);
        }
    }

    [Fact]
    public void ADoorThatSwingsBackFallsShut()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.Run(0.1f);
        var part = (DoorCarPart)car.Part("door fl");
        part.door!.ActivatePhysics();
        part.SetOpenAngle(open: true);
        // Measured without care for the sign, a door open by 60 degrees would now read as 300.
        part.Transform.LocalRotation = -part.Transform.LocalRotation; // the same turn, written the other way
        part.door.ActivatePhysics();
        // The body that swings is a child beside the door, not the door itself. Single also fails
        // if the second activation left two of them.
        Body swing = part.Object.Parent!.Children.Single(child => child.Name == "door fl swing").Get<Body>()!;

        for (int i = 0; i < 100 && part.door.isOpen; i++)
        {
            swing.AddForce(new Vector3(0, 0, -1), ForceKind.VelocityChange); // wind from ahead
            car.Run(0.05f);
        }

        Assert.Equal((false, 0), (part.Flags.isOpen, (int)DegreesOpen(part.door)));
        Assert.DoesNotContain(car.Log, static line => line.Contains(nameof(HingeJoint)));
    }

    // A wall of the workshop or of a street, with the car parked close to it.
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // left with the engine running
    public void ADoorStopsAtAWallAndOpensFartherOnceTheCarHasRoom(bool hangsLoose)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.Run(0.1f);
        var part = (DoorCarPart)car.Part("door fl");
        if (hangsLoose) part.door!.ActivatePhysics();
        SceneObject wall = car.Stage.Scenes.Active.Add("wall");
        wall.Add(new BoxCollider { Size = new Vector3(0.2f, 4, 12) });
        // The wall is 0.2 thick, so its near face is about 0.5 from the origin of the door.
        wall.Transform.Position = part.Transform.PointToWorld(new Vector3(-0.6f, 0, 0));

        part.OpenOrClose();
        car.Run(2);
        Assert.True(part.Flags.isOpen);
        Assert.InRange(DegreesOpen(part.door!), 10, 35);

        // The door is not touched again, because another OpenOrClose would shut it: it counts as
        // open even while the wall holds it, and must go on by itself.
        wall.Transform.Position -= new Vector3(3, 0, 0);
        car.Run(2);
        Assert.InRange(DegreesOpen(part.door!), 50, 70);
        part.OpenOrClose();
        car.Run(1);
        Assert.Equal(0, (int)DegreesOpen(part.door!));
    }

    [Fact]
    public void WhoeverStandsInFrontOfADoorThatHeOpensTakesAStepBack()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.Run(0.1f);
        var part = (DoorCarPart)car.Part("door fl");
        SceneObject player = car.Stage.Scenes.Active.Add("player");
        player.Add<Walker>();
        car.World.hero = player.Add<HeroEntity>();
        Bounds panel = part.Object.Get<MeshView>()!.Mesh!.Bounds;
        // On the floor before the middle of the panel, 0.55 out, where the opening door sweeps
        // through.
        Vector3 before = part.Transform.PointToWorld(panel.Center) with { Y = 0 } - new Vector3(0.55f, 0, 0);
        player.Transform.Position = before;

        part.OpenOrClose();
        car.Run(1.5f);

        Assert.InRange(DegreesOpen(part.door!), 60, 70);
        Assert.InRange(Vector3.Distance(before, player.Transform.Position), 0.2f, 1.2f);
    }

    /// <summary>
    /// The dot product of two rotations is the cosine of half the angle between them: 60 degrees
    /// give 0.866. Abs makes both signs of a quaternion equal, and Min keeps a rounding error above
    /// 1 from turning Acos into NaN. The result has no direction, so inwards and outwards read
    /// alike.
    /// </summary>
    static float DegreesOpen(CarDoor door) =>
        2 * MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(door.Transform.LocalRotation, door.closedAngles)), 1)) * 180 / MathF.PI;
}
