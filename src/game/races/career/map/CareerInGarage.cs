namespace Kestrum;

/// <summary>Brings the races into the garage.</summary>
public sealed class CareerInGarage : SceneStep
{
    [Authored] Template map = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        world.metByTheRoad = null; // who went to the garage instead begins there
        await ReadLevels();
        CareerData career = world.ds.GetData<CareerData>()!;
        CareerDataService.AddSavesIfMissing(career, world.careerDb);
        CareerUI screen = await Make<CareerUI>(map);
        // New memory for so large a picture would hold up whoever opens the races, or leave the way of another one on an empty field at first.
        List<RaceMeta> races = world.careerDb.chapters[career.chapterIndex].levels[career.levelIndex].raceMetas;
        RaceMeta first = races[Math.Clamp(career.raceIndex, 0, races.Count - 1)];
        MapDataDB maps = Stage.Content.Asset<MapDataDB>(MapDataDB.File);
        foreach (ERaceSceneType place in races.Prepend(first).Select(static race => race.scene).Distinct()) Stage.Interface.ShowAhead(maps[place].sprite);
        world.sm!.RegisterState(new StateCareerMenu(world, world.sm, screen));
        await Stage.Tasks.NextFrame(token);
        screen.GetReady(world, career);
    }

    /// <summary>One after the other: all the ways on which one races take longer than a loading screen may stand still.</summary>
    async Task ReadLevels()
    {
        var slice = new Slice(Stage);
        foreach (string level in Stage.Content.List(CareerDb.Folder).Where(static file => file.StartsWith(CareerDb.Level, StringComparison.OrdinalIgnoreCase)))
        {
            Stage.Content.Asset<LevelMeta>(level);
            await slice.PauseIfLong();
        }
    }
}
