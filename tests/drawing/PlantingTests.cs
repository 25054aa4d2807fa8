/*
 * Checks how planted things behave around a viewer and a car, and whether the game's own maps
 * place them well. The first tests plant a map, set Drawing.ClearWay or move a car, run a frame
 * and look at the plants' views and scales. The last two go through the places in the maps and
 * compare them with the ground and with the ways of passers-by. A place is an array: position in 0
 * to 2, turn about Y in 3, scale in 4.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class PlantingTests
{
    [Theory]
    [InlineData(0.3f, 2, true)]
    [InlineData(2, 2, false)]
    [InlineData(2, 70, true)] // from above its crown is in the way
    [InlineData(12, 70, false)]
    public void ATreeStepsAsideForWhoLooksAtACar(float aside, float above, bool stepsAside)
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject trees = test.Add("trees");
        trees.Add(new Planting { Map = test.Stage.Content.Asset<PlantMap>("world/harbor/trees"), Model = test.Stage.Content.Template("models/town_trees") });
        test.Run(1);
        List<MeshView> views = [];
        trees.Children[0].GetInTree(views); // with the simple one that is seen from afar

        Vector3 foot = views[0].Transform.Position;
        // The line from eye to car passes the foot at Z 0. From 2 m up it is 1.75 m high there;
        // from 70 m up it starts 103 m away and is still about 2.95 m high.
        test.Stage.Drawing.ClearWay = (foot + new Vector3(aside, above, 2 - above * 1.5f), foot + new Vector3(aside, 1, 3));
        test.Run(1);
        Assert.All(views, view => Assert.Equal(stepsAside, view.IsAside));
        test.Stage.Drawing.ClearWay = null;
        test.Run(1);
        Assert.DoesNotContain(views, static view => view.IsAside);
    }

    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(3, false)] // one looks over it
    public void SoDoesABoulder(float above, bool stepsAside)
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject plants = test.Add("plants");
        plants.Add(new Planting { Map = test.Stage.Content.Asset<PlantMap>("world/plants"), Model = test.Stage.Content.Template("models/land_plants") });
        SceneObject boulder = plants.Children.First(static plant => plant.Name == "stone 3");

        Vector3 foot = boulder.Transform.Position + new Vector3(0, above, 0);
        // Both ends are shifted by -1 in X, so the line runs along Z one metre beside the
        // boulder's middle, at the given height.
        test.Stage.Drawing.ClearWay = (foot - new Vector3(1, 0, 5), foot + new Vector3(-1, 0, 5));
        test.Run(1);
        Assert.Equal(stepsAside, boulder.Get<MeshView>()!.IsAside);
    }

    /// <summary>
    /// A plant lies flat when its scale in Y differs from that in X. The car is 1.7 m wide, so a
    /// root 1.1 m aside is 0.25 m outside its box.
    /// </summary>
    [Theory]
    [InlineData("shrub 2", 1.1f, false)] // its root is beside the car, its leaves are not
    [InlineData("shrub 2", 4.6f, true)]
    [InlineData("stone 0", 0, false)]
    public void WhatACarDrivesOverLiesFlatBelowIt(string kind, float aside, bool stands)
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject plants = test.Add("plants"), car = test.Add("car");
        plants.Add(new Planting { Map = test.Stage.Content.Asset<PlantMap>("world/plants"), Model = test.Stage.Content.Template("models/land_plants") });
        SceneObject plant = plants.Children.Last(one => one.Name == kind && one.Get<MeshCollider>() == null);
        car.Layer = Layer.CarBody;
        car.Transform.Position = plant.Transform.Position + new Vector3(aside, 0.5f, 0);
        car.Add(new BoxCollider { Size = new Vector3(1.7f, 0.9f, 4) });
        car.AddChild("eye").Add(new Camera()).Transform.LocalPosition = new Vector3(-0.3f, 0.6f, 0);

        // The second frame shows that the state holds and does not flip back while the car stays.
        for (int frame = 0; frame < 2; frame++)
        {
            test.Run(1);
            Assert.Equal(stands, plant.Transform.LocalScale.Y == plant.Transform.LocalScale.X);
        }
        // The shrub that was 1.1 m aside is now 4.6 m away, the distance at which it stands in the
        // other case.
        car.Transform.Position += new Vector3(3.5f, 0, 0);
        test.Run(1);
        Assert.Equal(plant.Transform.LocalScale.X, plant.Transform.LocalScale.Y);
    }

    /// <summary>On a slope it takes little for a boulder to hang in the air with its lower side.</summary>
    [Fact]
    public void StonesLieInTheGroundAllRound()
    {
        const float Hovers = 0.06f, High = 150;
        using var test = new TestStage(GameContent.Shared);
        test.Stage.Content.Template("world/ground").Spawn();
        test.Run(1);
        Planting planting = test.Stage.Content.Template("world/yard").Root.FindBelow("plants")!.Get<Planting>()!;

        foreach ((string kind, List<float[]> places) in planting.Map.Plants.Where(static plant => plant.Key.StartsWith("stone", StringComparison.Ordinal)))
        {
            Mesh mesh = planting.Model.Root.FindBelow(kind)!.Get<MeshView>()!.Mesh!;
            foreach (float[] place in places)
            {
                var sides = new float[8];
                // Starting high makes a side fail if no corner of the stone falls into it.
                Array.Fill(sides, High);
                foreach (MeshVertex corner in mesh.Vertices)
                {
                    Vector3 way = Vector3.Transform(corner.Position * MathF.Round(place[4], 1), Angles.ToRotation(new Vector3(0, place[3], 0))), at = way + new Vector3(place[0], place[1], place[2]);
                    // Looks down from far above, so the ground is found even where the corner lies
                    // below it. Corners with no ground under them are left out.
                    if (!test.Stage.Physics.Ray(at with { Y = High }, -Vector3.UnitY, High * 2, new HitFilter(LayerMask.Of(Layer.Ground)), out Hit ground)) continue;
                    // Splits the directions round the stone into eight sides. Atan2 gives -pi to
                    // pi, which becomes 0 to 2 and then 0 to 7.998; a factor of 4 would reach 8 at
                    // pi and run past the array.
                    ref float side = ref sides[(int)((MathF.Atan2(way.Z, way.X) / MathF.PI + 1) * 3.999f)];
                    // Keeps the lowest gap of each side; below zero the corner is in the ground.
                    // The worst side decides, so one that sinks in cannot make up for one that
                    // hovers.
                    side = MathF.Min(side, at.Y - ground.Point.Y);
                }
                Assert.True(sides.Max() < Hovers, $"{kind} hovers {sides.Max():0.00} m over the ground at {place[0]}, {place[2]}");
            }
        }
    }

    [Fact]
    public void NobodyInTheStreetWalksThroughABush()
    {
        using var test = new TestStage(GameContent.Shared);
        List<Passerby> people = [];
        test.Stage.Content.Template("world/street_life").Spawn().GetInTree(people);
        Template plants = test.Stage.Content.Template("models/land_plants");
        foreach ((string kind, List<float[]> places) in ((string[])["world/plants", "world/roadside_plants"]).SelectMany(map => test.Stage.Content.Asset<PlantMap>(map).Plants).Where(static plant => plant.Key.StartsWith("shrub", StringComparison.Ordinal)))
        {
            float wide = plants.Root.FindBelow(kind)!.Get<MeshView>()!.Mesh!.Bounds.Size.X / 2;
            foreach (Vector3 bush in places.Select(static place => new Vector3(place[0], place[1], place[2])))
            {
                foreach (Passerby passerby in people)
                {
                    Vector3 from = passerby.Transform.Position;
                    foreach (Vector3 to in passerby.way)
                    {
                        // Finds the point of this stretch that is nearest to the bush. From (0, 0,
                        // 0) to (10, 0, 0) with a bush at (4, 0, 1) the share is 40 / 100, so the
                        // point is (4, 0, 0), 1 m away. The clamp keeps it between the ends, and
                        // the 0.01 avoids a division by zero when two points coincide.
                        Vector3 way = to - from, nearest = from + way * Math.Clamp(Vector3.Dot(bush - from, way) / MathF.Max(way.LengthSquared(), 0.01f), 0, 1);
                        Assert.False(Vector3.Distance(nearest, bush) < wide * 0.7f, $"'{passerby.Object.Name}' walks through the bush at {bush}");
                        from = to;
                    }
                }
            }
        }
    }
}
