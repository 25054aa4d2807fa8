/*
 * Sets a car into a tunnel spawned high above the ground and checks that it holds to the ceiling,
 * rights itself outside, and gets in from the gap before it. The car is registered with the scene
 * manager before Transport moves it, and all places are given in the tunnel's own space.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class TunnelTests
{
    [Fact]
    public void UpsideDownACarStandsInTheTunnelAndLandsOnItsWheelsOutside()
    {
        using var drive = new TestDrive();
        SceneObject tunnel = drive.Stage.Content.Template("world/tunnel").Spawn();
        tunnel.Transform.Position = new Vector3(0, 20, 100);
        Transform inside = tunnel.GetInTree<MagnetRoad>()!.Transform;
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);

        // Half a turn about the car's long axis, applied after the tunnel's rotation, puts its
        // wheels to the ceiling.
        Quorv.Transport(drive.Car, inside.PointToWorld(new Vector3(0, 4.2f, 0)), inside.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI));
        drive.Run(6);
        Assert.InRange(inside.PointToLocal(drive.Car.Transform.Position).Y, 3.5f, 5);
        Assert.True(drive.Car.Transform.Up.Y < -0.95f);

        // It keeps its upside-down rotation and has 1.2 s to turn over in the fall.
        Quorv.Transport(drive.Car, inside.PointToWorld(new Vector3(0, 4.2f, 32)), drive.Car.Transform.Rotation);
        drive.Run(1.2f);
        Assert.True(drive.Car.Transform.Up.Y > 0.9f, $"it falls on its roof: {drive.Car.Transform.Up.Y:0.00}");
    }

    [Fact]
    public void WhoeverFallsBetweenThePlatesDrivesOnIntoTheTunnel()
    {
        using var drive = new TestDrive();
        Transform tunnel = drive.Stage.Content.Template("world/tunnel").Spawn().Transform;
        tunnel.Position = new Vector3(0, 20, 100);
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);

        Quorv.Transport(drive.Car, tunnel.PointToWorld(new Vector3(0, 0.6f, -40.5f)), tunnel.Rotation);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 0.5f);
        // The upper bound lies just below the limit of 10, so running out of time fails.
        Assert.InRange(drive.RunUntil(() =>
        {
            // He keeps to the middle: no wall stands here.
            Vector3 at = tunnel.PointToLocal(drive.Car.Transform.Position), ahead = tunnel.DirectionToLocal(drive.Car.Transform.Forward);
            // The heading term damps the swing: at 0.5 to one side and already pointing back by
            // 0.125, the two cancel and the wheel is straight.
            drive.Driver.steerInput = Math.Clamp(-at.X - 4 * ahead.X, -1, 1);
            return at.Z > -26;
        }, 10), 0, 9.9f);
    }
}
