namespace Kestrum;

/// <summary>Whoever met the host by the road stands beside him again after the race, with his car.</summary>
public sealed class BesideHostStep : SceneStep
{
    public override async Task Run(GameWorld world, CancellationToken token)
    {
        bool isFromRoad = world.isFromRoad;
        world.isFromRoad = false;
        if (isFromRoad && world is { mainCarView: { Assembler.CanDrive: true } car, player: { } player } && Stage.Scenes.FindFirst<HostByTheRoad>() is { } host) await MapWarpPointsUI.Bring(world, car, player, host.Transform.Position);
    }
}
