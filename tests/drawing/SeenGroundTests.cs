/*
 * Holds the ground that is drawn against the ground that physics feels, over a grid of points in
 * three places. Each place is spawned in a stage and run briefly, then its meshes for the near
 * view are gathered. At each point one ray goes down through those meshes and another through
 * physics, and their heights may differ only by centimetres.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SeenGroundTests
{
    /// <summary>Otherwise cars sink into the ground or hover above it.</summary>
    [Theory]
    [InlineData("world/ground", 30, 30, 1370, 970)]
    [InlineData("models/town_ground", -90, -190, 990, 890)]
    [InlineData("models/pan_ground", -95, -95, 1645, 895)]
    public void WheelsFeelTheGroundThatOneSees(string place, int west, int south, int east, int north)
    {
        const float OffDiagonals = 0.17f; // along the edge between two triangles a ray may slip through
        const float Apart = 3.71f, High = 150, Worst = 0.12f, Usual = 0.05f;
        using var test = new TestStage(GameContent.Shared);
        SceneObject ground = test.Stage.Content.Template(place).Spawn();
        // The physics ray asks for Layer.Ground alone, so a bare model needs that layer and solid
        // parts before the stage runs.
        if (place.StartsWith("models/", StringComparison.Ordinal))
        {
            ground.Layer = Layer.Ground;
            ground.Add(new SolidParts());
        }
        test.Run(2);

        List<MeshView> seen = [];
        ground.GetInTree(seen);
        seen.RemoveAll(static view => view.ShownFrom > 0 || view.Object.Name.StartsWith("horizon", StringComparison.Ordinal));
        foreach (MeshView view in seen) view.Follow(1);

        int all = 0, off = 0;
        for (float x = west; x < east; x += Apart)
            for (float z = south + OffDiagonals; z < north; z += Apart)
            {
                if (SeenBelow(new Vector3(x, High, z)) is not { } height) continue;
                Assert.True(test.Stage.Physics.Ray(new Vector3(x, High, z), -Vector3.UnitY, High * 2, new HitFilter(LayerMask.Of(Layer.Ground)), out Hit felt), $"nothing holds a car at {x}, {z}");
                float sinks = MathF.Abs(height - felt.Point.Y);
                Assert.True(sinks < Worst, $"{sinks:0.00} m between seen and felt ground at {x}, {z}");
                all++;
                if (sinks > Usual) off++;
            }
        // Points with nothing drawn below them are skipped and not counted, so the lower bound
        // fails a run that found hardly any ground. The first place has about 92,000 grid points.
        Assert.InRange(all, 50_000, 200_000);
        Assert.InRange(off, 0, all / 100);

        float? SeenBelow(Vector3 from)
        {
            // A way is a share of the 300 m ray that starts at 150 m: 0.5 means height 0, 0.49
            // means 3 m. A value still at 1 means that nothing was met.
            float nearest = 1;
            foreach (MeshView view in seen)
                if (MathF.Abs(view.Center.X - from.X) < view.Radius && MathF.Abs(view.Center.Z - from.Z) < view.Radius && view.IsOn(from, new Vector3(0, -2 * High, 0), out float way)) nearest = MathF.Min(nearest, way);
            return nearest < 1 ? High - nearest * 2 * High : null;
        }
    }
}
