/*
 * Moves a player in and out of reach of a place marker and checks that the scene named there ends
 * up loaded or gone as his last position asks. The constructor sets up the region and scene
 * systems, the player and the marker; each case then moves him, lets frames pass through Run and
 * leaves it to Expect to wait until things have settled.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class StreamingTests : IDisposable
{
    /// <summary>
    /// Measured from the origin these are 3 and about 58 away, on either side of the shore's radius
    /// of 10.
    /// </summary>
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
        // Comes last, when the player and the marker are in the world.
        world.regionSystem.Activate();
    }

    public void Dispose()
    {
        // The stage reads from the folder, so it goes first.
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
        // After one or two frames he may turn while the scene is still being read; 40 give it more
        // time to arrive.
        foreach (int framesBetween in new[] { 1, 2, 40 })
        {
            foreach (string step in way.Split(' '))
            {
                player.Transform.Position = step == "in" ? inside : outside;
                Run(framesBetween);
            }
            Expect(expected);
            player.Transform.Position = outside;
            Expect(0);
        }
        Assert.Empty(test.Log);
    }

    /// <summary>From some moment on; a busy machine reads slowly.</summary>
    void Expect(int scenes)
    {
        int held = 0;
        // The state must hold for 40 frames in a row; a wrong one starts the count again.
        for (int i = 0; i < 5000 && held < 40; i++)
        {
            Run(1);
            // For one scene that means two markers: the shore and the berth that the pier brings
            // along.
            held = Now() == (scenes, scenes, 1 + scenes) ? held + 1 : 0;
        }
        Assert.Equal((scenes, scenes, 1 + scenes), Now());

        (int, int, int) Now() => (test.Stage.Scenes.All.Count(scene => scene.Name == "pier"), world.scenes.Count, world.placeMarkers.Count);
    }

    // Scenes are read beside the game.
    void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            test.Run(1);
            // Without the pause the 5000 frames could be over before the reading is.
            Thread.Sleep(1);
        }
    }
}
