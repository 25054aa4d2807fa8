namespace Kestrum;

/// <summary>Draws the road to where the job, or his own wish, leads: straight ahead there may be a cliff.</summary>
[Needs<MinimapUI>]
public sealed class WayOnMap : Component, IEveryFrame
{
    readonly WayThere way = new();

    MinimapUI Map => field ??= Object.Get<MinimapUI>()!;

    public void EveryFrame(float seconds)
    {
        bool isNew = Map is { NextGate: null, Followed: { } player, Goal: { } goal } && player.IsAlive() && goal.IsAlive() ? way.Look(player.Position, goal.Position, player.Object.Get<Quorv_CarController>() != null ? player.Forward : default) : way.Forget();
        if (isNew) Map.ShowWay(way.Places);
    }
}
