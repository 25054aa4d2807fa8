namespace Kestrum;

/// <summary>Brings the races into the garage.</summary>
public sealed class CareerInGarage : SceneStep
{
    [Authored] Template map = null!;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        CareerDataService.AddSavesIfMissing(world.ds.GetData<CareerData>()!, world.careerDb);
        CareerUI screen = map.Spawn<CareerUI>()!;
        screen.Object.Active = false;
        world.sm!.RegisterState(new StateCareerMenu(world, world.sm, screen));
        return Task.CompletedTask;
    }
}
