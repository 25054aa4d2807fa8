namespace Kestrum;

/// <summary>Whoever met the host by the road is there again after the race, at the wheel and ready to drive on.</summary>
public sealed class BesideHostStep : SceneStep
{
    public override async Task Run(GameWorld world, CancellationToken token)
    {
        if (world.metByTheRoad is not { } met) return;
        world.metByTheRoad = null;
        if (world is not { mainCarView: { Assembler.CanDrive: true } car, player: { } player }) return;
        await MapWarpPointsUI.Bring(world, car, player, met.Place, met.Heading);
        car.Engine.StartEngine();
        player.Seat.SitAtOnce(car);
    }
}
