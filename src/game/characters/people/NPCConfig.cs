namespace Kestrum;

/// <summary>What somebody in town is there for.</summary>
public enum ENPCType { Quest, CarLiquidsShop, Cosmetic }

/// <summary>Moments in which somebody says something in passing.</summary>
public enum EOccasion { Snow, Fall, Dance, Busy, Pouring, Poured, Rain }

/// <summary>What somebody in town has to say, and when. The first entry whose conditions all hold is what he talks about.</summary>
public sealed class NPCConfig : Asset, IChecked
{
    List<DialogueEntry>? talks;

    public ENPCType npcType;

    /// <summary>Beside his words; none for those who have none.</summary>
    public Sprite? portrait;
    public List<DialogueEntry> dialogueEntries = [];
    public DialogueEntry defaultDialogueEntry = null!;
    public Dictionary<EOccasion, List<string>> remarks = [];

    /// <summary>Quests come first, then what else he has to say.</summary>
    public List<DialogueEntry> TalksIn(Content content) => talks ??= [.. QuestTalks.Of(Path.Split('/')[^1], content), .. dialogueEntries];

    void IChecked.Check(Complaints complaints)
    {
        foreach (string line in remarks.Values.SelectMany(lines => lines)) RLM.CheckText(complaints, nameof(remarks), line);
        if (defaultDialogueEntry.conditions.Count > 0) complaints.Add(nameof(defaultDialogueEntry), "it is for when nothing else fits, so it cannot have conditions");
        if (dialogueEntries.Exists(static entry => entry.conditions.Count == 0)) complaints.Add(nameof(dialogueEntries), "an entry without conditions hides all that follow; make it the default one");
    }
}

/// <summary>A talk, and when it is the one to have.</summary>
[Authored]
public sealed class DialogueEntry
{
    public DialogueTreeAsset tree = null!;
    public List<PlayerCondition> conditions = [];
}
