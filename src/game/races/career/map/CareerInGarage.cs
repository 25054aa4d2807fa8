namespace Kestrum;

/// <summary>Brings the races into the garage.</summary>
public sealed class CareerInGarage : SceneStep
{
    [Authored] Template map = null!;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        CareerData career = world.ds.GetData<CareerData>()!;
        CareerDataService.AddSavesIfMissing(career, world.careerDb);
        CareerUI screen = map.Spawn<CareerUI>()!;
        screen.Object.Active = false;
        // New memory for so large a picture would hold up whoever opens the races.
        List<RaceMeta> races = world.careerDb.chapters[career.chapterIndex].levels[career.levelIndex].raceMetas;
        Stage.Interface.ShowAhead(Stage.Content.Asset<MapDataDB>(MapDataDB.File)[races[Math.Clamp(career.raceIndex, 0, races.Count - 1)].scene].sprite);
        world.sm!.RegisterState(new StateCareerMenu(world, world.sm, screen));
        return Task.CompletedTask;
    }
}
