using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class JoltsTests
{
    [Fact]
    public void ACakeMindsAWallButNoBrakes()
    {
        using TestDrive drive = new();
        var jolts = new Jolts();
        int bumps = 0;
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        DriveUntil(() => drive.Car.speed > 45);
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
        DriveUntil(() => drive.Car.speed < 2);
        Assert.Equal(0, bumps);

        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        wall.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0, 0, 40));
        wall.Add(new BoxCollider { Size = new Vector3(20, 4, 1) });
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (1, 0);
        DriveUntil(() => bumps > 0);
        DriveUntil(() => false, longest: 0.3f);
        Assert.InRange(bumps, 3, 12);

        void DriveUntil(Func<bool> isDone, float longest = 20) => drive.RunUntil(() =>
        {
            bumps += jolts.Feel(drive.Car.RB, drive.Car.Transform.PointToWorld(new Vector3(0, 0.4f, -1.7f)), new CarefulDriveUI().minimalVelocityForHit, Yard.Step);
            return isDone();
        }, longest);
    }
}
