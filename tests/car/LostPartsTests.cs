/*
 * Throws small parts onto a flat terrain mesh, a hundred units from the workshop, and checks that
 * they neither sink through it nor are brought back.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What becomes of parts that somebody puts down far from the workshop.</summary>
[Collection(TheWorld.Name)]
public sealed class LostPartsTests
{
    [Theory]
    [InlineData("fuel cap")]
    [InlineData("battery")]
    public void OnOpenGroundTheyStayWhereTheyFell(string place)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        const float height = 5;
        (int cells, float size) = (8, 40);
        SceneObject field = car.Stage.Scenes.Active.Add("field");
        field.Layer = Layer.Terrain;
        var points = new Vector3[(cells + 1) * (cells + 1)];
        List<int> triangles = [];
        for (int i = 0; i < points.Length; i++)
        {
            (int x, int z) = (i % (cells + 1), i / (cells + 1));
            points[i] = new Vector3((x / (float)cells - 0.5f) * size, height, (z / (float)cells - 0.5f) * size + 100);
            // Two triangles per cell, wound the same way; with nine points to a row, the first
            // cell is 0, 9, 1 and 1, 9, 10. The last row and column of points begin no cell.
            if (x < cells && z < cells) triangles.AddRange([i, i + cells + 1, i + 1, i + 1, i + cells + 1, i + cells + 2]);
        }
        field.Add(new MeshCollider { Mesh = new CollisionMesh(points, [.. triangles], new Vector2[points.Length]) });
        MainCarPart part = car.Part(place);
        for (int drop = 0; drop < 6; drop++)
        {
            part.WarpTo(new Vector3(drop, height + 1.2f, 100), Quaternion.Identity);
            part.Throw(new Vector3(0.5f, 0.3f, 2));
            car.Stage.RunFrames(180, 1f / 60);
            // The field reaches from 80 to 120 in z, so a part above 90 has stayed near its drop.
            Assert.True(part.Transform.Position.Y > height - 0.2f && part.Transform.Position.Z > 90, $"drop {drop}: it lies at {part.Transform.Position}");
        }
    }
}
