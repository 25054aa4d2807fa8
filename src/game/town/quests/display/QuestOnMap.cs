namespace Kestrum;

/// <summary>Shows on a map where the job leads.</summary>
[Needs<MinimapUI>]
public sealed class QuestOnMap : Component, IEveryFrame
{
    MinimapUI Map => field ??= Object.Get<MinimapUI>()!;

    public void EveryFrame(float seconds) => Map.Objective = GameWorld.Self?.questSystem?.pathTargetPoint1;
}
