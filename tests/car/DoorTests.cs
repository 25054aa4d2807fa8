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
        Assert.Equal((0, false), ((int)DegreesOpen(part.door), part.Flags.isOpen));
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
        part.Transform.LocalRotation = -part.Transform.LocalRotation; // the same turn, written the other way
        part.door.ActivatePhysics();
        Body swing = part.Object.Parent!.Children.Single(child => child.Name == "door fl swing").Get<Body>()!;

        for (int i = 0; i < 100 && part.door.isOpen; i++)
        {
            swing.AddForce(new Vector3(0, 0, -1), ForceKind.VelocityChange); // wind from ahead
            car.Run(0.05f);
        }

        Assert.Equal((false, 0), (part.Flags.isOpen, (int)DegreesOpen(part.door)));
        Assert.DoesNotContain(car.Log, static line => line.Contains(nameof(HingeJoint)));
    }

    static float DegreesOpen(CarDoor door) =>
        2 * MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(door.Transform.LocalRotation, door.closedAngles)), 1)) * 180 / MathF.PI;
}
