namespace Kestrum;

[Cheats("Places", "map-pin")]
static class SceneCheats
{
    static ScenesService Scenes => GameWorld.Self.sceneService;
    static SceneDB Known => GameWorld.Self.sceneDb;

    /// <summary>Every scene but those that only hold a car.</summary>
    static IEnumerable<string> Places =>
        Stage.Current.Content.List("scenes").Select(static path => path[(path.LastIndexOf('/') + 1)..]).Where(static name => !Enum.TryParse(name, out ECarID _) && name != Known.loading);

    [Icon("garage"), Owned] public static Task Garage() => Arrive(() => Scenes.LoadMainMenuScene(skipLoading: true));
    [Icon("map-garage")] public static Task Yard() => Arrive(() => Scenes.LoadAssembleScene(skipLoading: true));
    [Icon("world")] public static Task OldHarbor() => Arrive(() => Scenes.LoadCityDriveScene(EGameMode.FreeDrive, skipLoading: true));
    [Icon("drive-speed")] public static Task DriveArena() => Arrive(Scenes.LoadDriveArenaDev);
    [Icon("map-pin")] public static Task Go([OneOf(nameof(Places))] string place) => Arrive(() => Scenes.Load(place, skipLoading: true));

    /// <summary>Done when the new scene can be played.</summary>
    static async Task Arrive(Action leave)
    {
        leave();
        do await Stage.Current.Tasks.NextFrame();
        while (WorldState.IsSceneLoading);
    }
}
