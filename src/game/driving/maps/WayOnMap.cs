namespace Kestrum;

/// <summary>Draws the road to where the job leads: straight ahead there may be a cliff.</summary>
[Needs<MinimapUI>]
public sealed class WayOnMap : Component, IEveryFrame
{
    const float Moved = 6; // meters that he, or whoever waits for him, may walk about

    readonly List<Vector3> way = new(256);
    Vector3 from, to;

    MinimapUI Map => field ??= Object.Get<MinimapUI>()!;
    RoadMap Roads => field ??= Stage.Content.Asset<RoadMap>(RoadMap.File);

    public void EveryFrame(float seconds)
    {
        if (Map is not { NextGate: null, Followed: { } player, Objective: { } goal } || !player.IsAlive() || !goal.IsAlive())
        {
            if (way.Count == 0) return;
            way.Clear();
            Map.ShowWay(way);
            to = default;
            return;
        }
        if ((goal.Position - to).XZDistance2() < Moved * Moved && (player.Position - from).XZDistance2() < Moved * Moved) return;
        (from, to) = (player.Position, goal.Position);
        Roads.Find(from, to, way);
        Map.ShowWay(way);
    }
}
