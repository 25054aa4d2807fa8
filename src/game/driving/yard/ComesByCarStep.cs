namespace Kestrum;

/// <summary>Whoever drives home from elsewhere, or met somebody by the road before, is there at the wheel and ready to drive on.</summary>
public sealed class ComesByCarStep : SceneStep
{
    public override async Task Run(GameWorld world, CancellationToken token)
    {
        if (world.comesByCar is not var (place, heading)) return;
        world.comesByCar = null;
        if (world is not { mainCarView: { Assembler.CanDrive: true } car, player: { } player }) return;
        await MapWarpPointsUI.Bring(world, car, player, place, heading);
        car.Engine.StartEngine();
        player.Seat.SitAtOnce(car);
    }
}
