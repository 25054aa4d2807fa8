/*
 * Drives a car along a wall, once in free drive and once in a race, and compares the speeds that
 * are left: in free drive it must keep 30 to 85 percent of the other.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ScrapeTests
{
    [Fact]
    public void AWallTakesSpeedFromWhoeverDrivesAlongItExceptInARace() =>
        Assert.InRange(SpeedAfterAWall(ECarViewState.FreeDrive) / SpeedAfterAWall(ECarViewState.Racing), 0.3f, 0.85f);

    static float SpeedAfterAWall(ECarViewState state)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(state);
        car.View.Engine.StartEngine();
        car.Run(1);
        Transform place = car.View.Transform;
        SceneObject wall = car.Stage.Scenes.Active.Add("wall");
        // The wall is 50 long with its middle 25 ahead, so it begins beside the car. Its near face
        // is 1.6 - 0.25 = 1.35 away.
        wall.Transform.SetPose(place.Position + place.Right * 1.6f + place.Forward * 25, place.Rotation);
        wall.Add(new BoxCollider { Size = new Vector3(0.5f, 4, 50) });
        car.View.Rb.Velocity = place.Forward * 14;
        car.View.Quorv.Inputs!.OverrideInputs(new Quorv_Inputs { throttleInput = 1, steerInput = 0.3f });
        car.Run(2.5f);
        return car.View.Quorv.speed;
    }
}
