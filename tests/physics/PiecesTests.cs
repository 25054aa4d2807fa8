using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class PiecesTests
{
    // A car's body is hollow: people sit in it, and a look through the open door must meet the seat.
    [Fact]
    public void AMeshInPiecesIsHollowToTouchAndExactToAimAt()
    {
        using var test = new TestStage();
        Vector3[][] walls = [BoxAt(new Vector3(-1, 0, 0)), BoxAt(new Vector3(1, 0, 0))];
        var mesh = new CollisionMesh([new(-1, 1, 0), new(1, 1, 0), new(0, 1, 1)], [0, 2, 1]) { Pieces = walls };
        SceneObject shell = test.Add("shell");
        shell.Layer = Layer.CarBody;
        shell.Add(new MeshCollider { Mesh = mesh });
        var touched = new Collider[4];

        Assert.Equal(0, test.Stage.Physics.OverlapSphere(Vector3.Zero, 0.5f, LayerMask.All, touched));
        Assert.Equal(1, test.Stage.Physics.OverlapSphere(new Vector3(0.7f, 0.1f, 0), 0.3f, LayerMask.All, touched));
        Assert.True(test.Stage.Physics.Ray(new Vector3(0, 3, 0.3f), -Vector3.UnitY, 5, LayerMask.All, out Hit roof));
        Assert.Equal(1, roof.Point.Y, 3);
        Assert.False(test.Stage.Physics.Ray(new Vector3(1, 0, -3), Vector3.UnitZ, 5, LayerMask.All, out _));
    }

    static Vector3[] BoxAt(Vector3 center) =>
        [.. Enumerable.Range(0, 8).Select(i => center + new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f) * 0.4f)];
}
