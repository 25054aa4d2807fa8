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
        // What he fetches first is only on the way.
        Map.IsObjectiveDriven = quests?.trackedObjective?.objective is EObjective.TowToPlace || quests?.trackedObjective?.objective is EObjective.DriveToPlace && Map.Objective?.Object.Get<PlaceMarker>() != null;
    }
}
