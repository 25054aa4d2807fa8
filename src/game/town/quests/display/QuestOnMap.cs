namespace Kestrum;

/// <summary>Shows on a map where the job leads.</summary>
[Needs<MinimapUI>]
public sealed class QuestOnMap : Component, IEveryFrame
{
    [Handed] readonly IWithQuests world = null!;

    MinimapUI Map => field ??= Object.Get<MinimapUI>()!;

    public void EveryFrame(float seconds)
    {
        QuestSystem? quests = world.questSystem;
        Map.Objective = quests?.pathTargetPoint1;
        Map.Leads = quests?.Leads ?? [];
        Map.IsObjectiveDriven = quests?.trackedObjective?.objective is EObjective.DriveToPlace or EObjective.TowToPlace;
    }
}
