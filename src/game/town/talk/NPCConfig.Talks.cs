namespace Kestrum;

/// <summary>What he has to say, and when. The first entry whose conditions all hold is what he talks about.</summary>
public sealed partial class NPCConfig : IChecked
{
    List<DialogueEntry>? talks;

    /// <summary>Who he is, the first time that somebody without business talks to him.</summary>
    public string hello = "";

    public List<DialogueEntry> dialogueEntries = [];
    public DialogueEntry defaultDialogueEntry = null!;

    /// <summary>Quests come first, then what else he has to say.</summary>
    public List<DialogueEntry> TalksIn(Content content) => talks ??= [.. QuestTalks.Of(Path.Split('/')[^1], content), .. dialogueEntries];

    void IChecked.Check(Complaints complaints)
    {
        if (hello != "") RLM.CheckText(complaints, nameof(hello), hello, defaultDialogueEntry.tree.tree.localizationGroup);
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

    /// <summary>It speaks of what they have been through together.</summary>
    public bool IsOfPast => !tree.tree.canTakeQuest && conditions is [{ type: EPlayerCondition.QuestCompleted }, ..];
}
