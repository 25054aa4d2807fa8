using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class StreamingTests : IDisposable
{
    static readonly Vector3 inside = new(0, 0, 3), outside = new(0, 50, 30);

    readonly ContentFolder folder = new(
        ("scenes/pier.jsonc", """{ "+pier": { "SceneContainer": {}, "+crate": { "Entity": { "nameId": "crate" } }, "+berth": { "PlaceMarker": {} } } }"""));
    readonly TestStage test;
    readonly GameWorld world = GameWorld.GetOrMake();
    readonly SceneObject player = new("player") { Active = false };

    public StreamingTests()
    {
        test = new TestStage(new Content(folder.Folder, Kestrum.ContentFolder.Code));
        SceneObject game = test.Add("game");
        world.ClearNulls();
        world.sceneInitSystem = game.Add<SceneInitSystem>();
        world.regionSystem = game.Add<RegionSystem>();
        world.regionSystem.Init(world);
        world.player = player.Add<PlayerController>();
        test.Stage.Scenes.Active.Add(player);

        PlaceMarker shore = test.Add("shore").Add<PlaceMarker>();
        (shore.doLoadScene, shore.sceneName) = (true, "pier");
        shore.centers.Add(new RadiusPoint { p = shore.Transform, radius = 10 });
        world.placeMarkers.Add(shore);
        world.regionSystem.Activate();
    }

    public void Dispose()
    {
        test.Dispose();
        world.ClearNulls();
        folder.Dispose();
    }

    [Theory]
    [InlineData("in", 1)]
    [InlineData("in out", 0)]
    [InlineData("in out in", 1)]
    [InlineData("in out in out in out", 0)]
    public void HoweverOftenThePlayerTurnsBackTheLastWishCounts(string way, int expected)
    {
        foreach (int framesBetween in new[] { 1, 2, 40 })
        {
            foreach (string step in way.Split(' '))
            {
                player.Transform.Position = step == "in" ? inside : outside;
                Run(framesBetween);
            }
            Run(40);
            for (int i = 0; i < 5000 && world.scenes.Count < expected; i++) Run(1); // a busy machine reads slowly

            Assert.Equal((expected, expected, 1 + expected), (test.Stage.Scenes.All.Count(scene => scene.Name == "pier"), world.scenes.Count, world.placeMarkers.Count));
            player.Transform.Position = outside;
            Run(40);
            Assert.Equal((0, 1), (world.scenes.Count, world.placeMarkers.Count));
        }
        Assert.Empty(test.Log);
    }

    // Scenes are read beside the game.
    void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            test.Run(1);
            Thread.Sleep(1);
        }
    }
}
