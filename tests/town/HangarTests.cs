/*
 * Moves a car into a hangar from either side and checks that the doors swing away from it, then
 * close once it has gone.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class HangarTests
{
    [Theory]
    [InlineData(12, -1)]
    [InlineData(2, 1)]
    public void TheDoorsSwingAwayFromWhoeverComesAndShutBehindHim(float comesFrom, int swing)
    {
        using var drive = new TestDrive();
        GameWorld.GetOrMake();
        SceneObject hangar = drive.Stage.Content.Template("world/things/hangar").Spawn();
        hangar.Transform.Position = new Vector3(60, 0, 60);
        Transform[] doors = [.. hangar.Get<AutomaticDoors>()!.doors];
        // Taken before the car arrives, since both checks below measure against the shut doors.
        Vector3[] shut = [.. doors.Select(MiddleOf)];

        Quorv.Transport(drive.Car, hangar.Transform.PointToWorld(new Vector3(0, 0.5f, comesFrom)), Quaternion.Identity);
        drive.Run(1.5f);
        // The factor turns both directions into one range: with swing -1, a door that moved by
        // -3.2 in Z gives 3.2.
        Assert.All(doors.Zip(shut), door => Assert.InRange(swing * (MiddleOf(door.First) - door.Second).Z, 3, 3.4f));

        Quorv.Transport(drive.Car, new Vector3(0, 0.5f, 0), Quaternion.Identity);
        drive.Run(4);
        Assert.All(doors.Zip(shut), door => Assert.True(Vector3.Distance(MiddleOf(door.First), door.Second) < 0.01f));
    }

    static Vector3 MiddleOf(Transform door) => door.PointToWorld(door.Object.Get<MeshView>()!.Mesh!.Bounds.Center);
}
