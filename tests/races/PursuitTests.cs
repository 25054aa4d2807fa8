/*
 * Lets a computer driver loose in a test drive's car and checks how near he comes to an object
 * tagged Player, or how fast he is on the way there. Each test puts its own target on the stage,
 * then runs it until a condition holds or the longest time is over, and judges gap or speed only
 * after that.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class PursuitTests
{
    /// <summary>From behind his back, and in a car that cannot turn on the spot.</summary>
    [Theory]
    [InlineData(NavigationMode.ChaseTarget, 0, 5)]
    [InlineData(NavigationMode.FollowTarget, 15, 34)]
    public void DrivesAfterWhoeverIsNear(NavigationMode how, float nearest, float furthest)
    {
        using var drive = new TestDrive();
        drive.Run(0.5f);
        Quorv_AI driver = drive.Car.Object.Add<Quorv_AI>();
        // He is sent off before anybody is tagged Player, and has to stay put for that second.
        driver.Pursue(drive.Car, how);
        drive.Run(1);
        Assert.InRange(drive.Car.speed, -1, 1);

        SceneObject target = drive.Stage.Scenes.Active.Add("somebody");
        target.Tag = "Player";
        target.Transform.Position = new Vector3(60, 1, -140);
        target.Add(new BoxCollider { Size = new Vector3(2) });
        target.Add(new Body { Mass = 4000 });
        float Gap() => Vector3.Distance(drive.Car.Transform.Position, target.Transform.Position);
        float least = float.MaxValue;
        // The condition itself keeps the least gap. A chase ends at the first gap below 5, but a
        // follower must also have come to a halt, so his whole approach is held against the 15.
        drive.RunUntil(() => (least = MathF.Min(least, Gap())) < furthest && (how == NavigationMode.ChaseTarget || MathF.Abs(drive.Car.speed) < 1), longest: 60);

        Assert.InRange(least, nearest, furthest);
        Assert.InRange(Gap(), nearest, furthest);
    }

    [Fact]
    public void SlowsDownWhereHeIsToldTo()
    {
        using var drive = new TestDrive();
        drive.Run(0.5f);
        SceneObject target = drive.Stage.Scenes.Active.Add("somebody");
        target.Tag = "Player";
        target.Transform.Position = new Vector3(0, 1, 280);
        target.Add(new BoxCollider { Size = new Vector3(2) });
        target.Add(new Body { Mass = 4000 });
        SceneObject zone = drive.Stage.Scenes.Active.Add("slow");
        zone.Transform.Position = new Vector3(0, 2, 140);
        zone.Add(new BoxCollider { Size = new Vector3(60, 6, 60), IsTrigger = true });
        zone.Add(new Quorv_AIBrakeZone { targetSpeed = 30 });
        drive.Car.Object.Add<Quorv_AI>().Pursue(drive.Car, NavigationMode.ChaseTarget);

        float Along() => drive.Car.Transform.Position.Z;
        // The zone is 60 long around 140, so it reaches from 110 to 170: speed is read 5 before
        // it, 5 before its end and 45 behind it.
        drive.RunUntil(() => Along() > 105, longest: 30);
        float before = drive.Car.speed;
        drive.RunUntil(() => Along() > 165, longest: 30);

        Assert.InRange(before, 50, 200);
        Assert.InRange(drive.Car.speed, 20, 33);
        drive.RunUntil(() => Along() > 215, longest: 30);
        Assert.InRange(drive.Car.speed, 40, 200);
    }
}
