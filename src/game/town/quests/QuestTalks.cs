/*
 * Turns the words stored in quests into a person's dialogue entries, and checks those words when
 * content is validated. Of walks the quests from QuestsTree.Read and yields entries in a fixed
 * order, each built by Entry, which also writes the text group and the three quest flags into the
 * tree itself. Check reports missing givers, speakers and words, then runs TalkCheck over each
 * tree that is there.
 */
namespace Kestrum;

/// <summary>What somebody says about a quest while it runs; without conditions, all that time.</summary>
[Authored]
public sealed class QuestTalk
{
    public string person = "";
    public DialogueTree tree = new();
    /// <summary>
    /// When any are given they replace the test that the quest is running, so they alone decide.
    /// </summary>
    public List<PlayerCondition> conditions = [];
}

/// <summary>What people say about quests, in the order in which it matters. The quests themselves hold their words.</summary>
static class QuestTalks
{
    public static IEnumerable<DialogueEntry> Of(string person, Content content)
    {
        List<QuestNode> all = [.. QuestsTree.Read(content).nodes.Select(static node => node.quest)];
        List<QuestNode> own = [.. all.Where(quest => quest.Giver == person)];
        // A finished job comes before everything else. Entry needs a tree, so done, offer and
        // running must be set; Check complains when one is null.
        foreach (QuestNode quest in own) yield return Talk(quest, quest.done!, EPlayerCondition.QuestReadyToSubmit);
        // The latest job is what he has come for.
        foreach (QuestNode quest in all.Except(own).Reverse())
            foreach (DialogueEntry talk in Extra(quest)) yield return talk;
        foreach (QuestNode quest in own)
        {
            if (quest.again != null)
            {
                // Goes ahead of the plain offer, since both hold while the quest is available;
                // this one also needs the last quest in the list to be completed.
                DialogueEntry again = Talk(quest, quest.again, EPlayerCondition.QuestAvailable);
                // Talk made this list afresh, so adding to it leaves the quest's own data alone.
                again.conditions.Add(new PlayerCondition { type = EPlayerCondition.QuestCompleted, targetStr = all[^1].questId });
                yield return again;
            }
            yield return Talk(quest, quest.offer!, EPlayerCondition.QuestAvailable);
        }
        // Extra talks precede the running words, which hold for as long as the quest is started
        // and so are the broader case.
        foreach (QuestNode quest in own)
        {
            foreach (DialogueEntry talk in Extra(quest)) yield return talk;
            yield return Talk(quest, quest.running!, EPlayerCondition.QuestStarted);
        }

        DialogueEntry Talk(QuestNode quest, DialogueTree words, EPlayerCondition when) => Entry(person, words, when, [When(quest, when)]);
        IEnumerable<DialogueEntry> Extra(QuestNode quest) =>
            quest.talks.Where(talk => talk.person == person).Select(talk => Entry(person, talk.tree, EPlayerCondition.QuestStarted, talk.conditions.Count > 0 ? talk.conditions : [When(quest, EPlayerCondition.QuestStarted)]));
    }

    public static void Check(QuestNode quest, Complaints complaints)
    {
        // Without a last cluster that has objectives, none of the checks below are made.
        if (quest.clusters is not [.., { objectives.Count: > 0 }]) return;
        if (!complaints.Content.Has($"config/people/{quest.Giver}")) complaints.Add(nameof(quest.clusters), $"nobody is called '{quest.Giver}', so nobody would ever ask for it");
        foreach ((string when, DialogueTree? words) in new[] { (nameof(quest.offer), quest.offer), (nameof(quest.running), quest.running), (nameof(quest.done), quest.done) })
            if (words == null) complaints.Add(when, $"{quest.Giver} does not know what to say; give him words for this");
        // Here again joins in: it may be missing, but is checked when present.
        foreach ((string when, DialogueTree? words) in new[] { (nameof(quest.offer), quest.offer), (nameof(quest.running), quest.running), (nameof(quest.done), quest.done), (nameof(quest.again), quest.again) })
            CheckWords(quest.Giver, words, when);
        // Numbers start at 0, so the first talk is reported as talks/0/tree.
        foreach ((int number, QuestTalk talk) in quest.talks.Index())
            if (complaints.Content.Has($"config/people/{talk.person}")) CheckWords(talk.person, talk.tree, $"{nameof(quest.talks)}/{number}/tree");
            else complaints.Add(nameof(quest.talks), $"nobody is called '{talk.person}'");
        if (quest.after != "" && !QuestsTree.Read(complaints.Content).nodes.Exists(node => node.quest == quest)) complaints.Add(nameof(quest.after), $"'{quest.after}' is no quest, or waits for this one: it would never open");

        void CheckWords(string person, DialogueTree? words, string field)
        {
            if (words == null) return;
            // Set before the check runs, to the same group that Entry gives the tree for this
            // person.
            words.localizationGroup = person;
            new TalkCheck(words, complaints, field).Run();
        }
    }

    /// <summary>He says it with his own texts, and the mark over his head tells what it is about.</summary>
    static DialogueEntry Entry(string person, DialogueTree words, EPlayerCondition when, List<PlayerCondition> conditions)
    {
        // These writes stay in the tree, so one tree used for two entries would keep only the
        // flags of the later.
        words.localizationGroup = person;
        (words.canTakeQuest, words.isDuringActiveQuest, words.canSubmitQuest) = (when == EPlayerCondition.QuestAvailable, when == EPlayerCondition.QuestStarted, when == EPlayerCondition.QuestReadyToSubmit);
        return new DialogueEntry { tree = new DialogueTreeAsset { tree = words }, conditions = conditions };
    }

    static PlayerCondition When(QuestNode quest, EPlayerCondition type) => new() { type = type, targetStr = quest.questId };
}
