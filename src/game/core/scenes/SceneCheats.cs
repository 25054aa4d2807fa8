/*
 * Offers jumps to the game's places as cheats, each passing a ScenesService call to Arrive, which
 * turns it into a task that lasts until loading is over.
 */
namespace Kestrum;

[Cheats("Places", "map-pin")]
sealed class SceneCheats(GameWorld world)
{
    ScenesService Scenes => world.sceneService;
    SceneDB Known => world.sceneDb;

    /// <summary>Every scene but those that only hold a car.</summary>
    IEnumerable<string> Places =>
        Stage.Current.Content.List("scenes").Select(path => path[(path.LastIndexOf('/') + 1)..]).Where(name => !Enum.TryParse(name, out ECarID _) && name != Known.loading);

    /// <summary>
    /// Unlike the other jumps, this one does not save the game first.
    /// </summary>
    [Icon("garage"), Owned] public Task Garage() => Arrive(() => Scenes.LoadMainMenuScene(skipLoading: true));
    [Icon("map-garage")] public Task Yard() => Arrive(() => Scenes.LoadAssembleScene(skipLoading: true));
    [Icon("world")] public Task OldHarbor() => Arrive(() => Scenes.LoadCityDriveScene(EGameMode.FreeDrive, skipLoading: true));
    [Icon("drive-speed")] public Task DriveArena() => Arrive(Scenes.LoadDriveArenaDev);
    /// <summary>
    /// Keeps the game mode that is on now, whatever the place is.
    /// </summary>
    [Icon("map-pin")] public Task Go([OneOf(nameof(Places))] string place) => Arrive(() => Scenes.Load(place, skipLoading: true));

    /// <summary>Done when the new scene can be played.</summary>
    static async Task Arrive(Action leave)
    {
        leave();
        // One frame passes before the first check, so a scene that the service refuses ends the
        // wait after that frame if nothing else is loading.
        do await Stage.Current.Tasks.NextFrame();
        while (WorldState.IsSceneLoading);
    }
}
