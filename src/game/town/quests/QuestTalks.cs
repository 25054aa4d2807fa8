namespace Kestrum;

/// <summary>What somebody says about a quest while it runs; without conditions, all that time.</summary>
[Authored]
public sealed class QuestTalk
{
    public string person = "";
    public DialogueTreeAsset tree = null!;
    public List<PlayerCondition> conditions = [];
}

/// <summary>
/// What people say about quests, in the order in which it matters. Whoever gives a quest offers it, asks how it goes and says
/// thanks; those talks are called like the quest, with "_offer", "_running" and "_done". With "_again" he asks once more, when everybody was helped.
/// </summary>
static class QuestTalks
{
    const string Offer = "offer", Running = "running", Done = "done", Again = "again";

    public static IEnumerable<DialogueEntry> Of(string person, Content content)
    {
        List<QuestNode> all = [.. QuestsTree.Read(content).nodes.Select(static node => node.quest)];
        List<QuestNode> own = [.. all.Where(quest => quest.Giver == person)];
        foreach (QuestNode quest in own) yield return Talk(quest, Done, EPlayerCondition.QuestReadyToSubmit);
        // The latest job is what he has come for.
        foreach (QuestNode quest in all.Except(own).Reverse())
            foreach (DialogueEntry talk in Extra(quest)) yield return talk;
        foreach (QuestNode quest in own)
        {
            if (content.Has(PathOf(quest, Again)))
            {
                DialogueEntry again = Talk(quest, Again, EPlayerCondition.QuestAvailable);
                again.conditions.Add(new PlayerCondition { type = EPlayerCondition.QuestCompleted, targetStr = all[^1].questId });
                yield return again;
            }
            yield return Talk(quest, Offer, EPlayerCondition.QuestAvailable);
        }
        foreach (QuestNode quest in own)
        {
            foreach (DialogueEntry talk in Extra(quest)) yield return talk;
            yield return Talk(quest, Running, EPlayerCondition.QuestStarted);
        }

        DialogueEntry Talk(QuestNode quest, string kind, EPlayerCondition when) => new() { tree = content.Asset<DialogueTreeAsset>(PathOf(quest, kind)), conditions = [When(quest, when)] };
        IEnumerable<DialogueEntry> Extra(QuestNode quest) =>
            quest.talks.Where(talk => talk.person == person).Select(talk => new DialogueEntry { tree = talk.tree, conditions = talk.conditions.Count > 0 ? talk.conditions : [When(quest, EPlayerCondition.QuestStarted)] });
    }

    public static void Check(QuestNode quest, Complaints complaints)
    {
        if (quest.clusters is not [.., { objectives.Count: > 0 }]) return;
        if (!complaints.Content.Has($"config/people/{quest.Giver}")) complaints.Add(nameof(quest.clusters), $"nobody is called '{quest.Giver}', so nobody would ever ask for it");
        foreach (string kind in (string[])[Offer, Running, Done])
            if (!complaints.Content.Has(PathOf(quest, kind))) complaints.Add(nameof(quest.questId), $"{quest.Giver} needs the talk {PathOf(quest, kind)}");
        foreach (QuestTalk talk in quest.talks)
            if (!complaints.Content.Has($"config/people/{talk.person}")) complaints.Add(nameof(quest.talks), $"nobody is called '{talk.person}'");
        if (quest.after != "" && !QuestsTree.Read(complaints.Content).nodes.Exists(node => node.quest == quest)) complaints.Add(nameof(quest.after), $"'{quest.after}' is no quest, or waits for this one: it would never open");
    }

    static string PathOf(QuestNode quest, string kind) => $"config/talk/{quest.questId}_{kind}";
    static PlayerCondition When(QuestNode quest, EPlayerCondition type) => new() { type = type, targetStr = quest.questId };
}
