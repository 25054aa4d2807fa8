namespace Kestrum;

[Authored]
public sealed class QuestObjective
{
    /// <summary>Saves know it by this; no two objectives of a quest share one.</summary>
    public int id;
    public EObjective objective;
    public string targetId = "", target2Id = "";
    public int targetNum;

    /// <summary>Paid for each that he brings, at once; <see cref="QuestNode.mainReward"/> comes at the end.</summary>
    public Reward? forEach;

    /// <summary>What he hears for the first of them, for the second, and so on.</summary>
    public List<string> thanks = [];

    /// <summary>The text of the step; "&lt;val&gt;" is where it counts.</summary>
    public string descriptionId = "";

    public bool IsAbout(Happening happening) => objective switch
    {
        EObjective.PickupItem => happening.What == What.PickedUp && happening.Subject == targetId,
        EObjective.GiveItemToNpc => happening.What == What.Given && happening.Subject == target2Id && happening.Second == targetId,
        EObjective.WinRace => happening.What == What.RaceWon && happening.Subject == targetId,
        EObjective.TalkToNpc => happening.What == What.TalkedTo && happening.Subject == targetId,
        EObjective.StartTowing => happening.What == What.TrailerAttached && happening.Subject == targetId,
        EObjective.TowToPlace => happening.What == What.TrailerLeft && happening.Subject == targetId && happening.Second == target2Id,
        EObjective.InteractWith => happening.What == What.LeverPulled && happening.Subject == targetId,
        EObjective.HasItemsInTrunk => happening.What == What.PutIntoTrunk && happening.Subject == targetId,
        EObjective.EnterRace => happening.What == What.RaceEntered && happening.Subject == targetId,
        EObjective.DriveToPlace => happening.What == What.PlaceReached && happening.Subject == targetId,
        EObjective.PlaceItemToSlot => happening.What == What.PutIntoSlot && happening.Subject == targetId && happening.Second == target2Id,
        _ => false,
    };
}
