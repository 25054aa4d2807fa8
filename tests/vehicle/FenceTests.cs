/*
 * Drives a car at more than 40 km/h into a fence spawned 12 m ahead of it and checks the price:
 * the fence is gone, 65 to 95 percent of the speed is left, and one hit is recorded.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class FenceTests
{
    /// <summary>On the gas, as somebody does who means it: a wall would throw his car back and turn it.</summary>
    [Fact]
    public void WhoDrivesThroughAFencePaysWithSomeSpeedAndOneDent()
    {
        using TestDrive drive = new();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car, isControllable: true, engineState: true);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 40, longest: 20);
        SceneObject fence = drive.Stage.Content.Template("world/things/rail_fence").Spawn();
        fence.Transform.SetPose(drive.Car.Transform.PointToWorld(new Vector3(0, 0, 12)) with { Y = 0.5f }, drive.Car.Transform.Rotation);

        float before = 0;
        drive.RunUntil(() =>
        {
            // The highest speed so far is kept, because the step that finds the fence gone may
            // already show the slowed car.
            before = MathF.Max(before, drive.Car.speed);
            return !fence.Active;
        }, longest: 3);
        Assert.False(fence.Active);
        drive.Run(0.1f);
        Assert.InRange(drive.Car.speed, 0.65f * before, 0.95f * before);
        drive.Run(1);
        Assert.Single(drive.Car.Damage!.Hits);
    }
}
