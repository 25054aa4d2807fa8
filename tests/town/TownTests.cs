/*
 * Simulates whole playthroughs on the shared GameWorld by reporting deeds to it instead of
 * performing them. Begin gives each life fresh data and a new quest system, Open lists the quests
 * that can be taken, and Play carries one from its giver's offer to the thanks. For that, TalkWith
 * finds the talk that fits the moment, Do runs the wanted action in it, and Deed turns an
 * objective into a happening. Each step changes the world that the next one reads, so their order
 * matters.
 */
namespace Kestrum.Tests;

/// <summary>Plays the town's real quests with its real talks, in many orders, to prove that nobody gets stuck on the way to the rain.</summary>
[Collection(TheWorld.Name)]
public sealed class TownTests : IDisposable
{
    const int Lives = 60, GreatestLevel = 12;

    readonly TestStage test = new(GameContent.Shared);
    readonly GameWorld world = GameWorld.GetOrMake();

    public void Dispose()
    {
        // The world outlives this test, so the quest system is taken off it before the stage goes.
        world.questSystem?.Dispose();
        world.questSystem = null;
        test.Dispose();
    }

    [Fact]
    public void WhoeverListensGetsEveryQuestAndFinishesIt()
    {
        for (int life = 0; life < Lives; life++)
        {
            QuestSystem quests = Begin();
            // The life's number is the seed, so a failing order of quests comes up again on the
            // next run.
            var chance = new Random(life);
            for (int finished = 0; finished < quests.All.Count; finished++)
            {
                QuestNode[] open = Open(quests);
                for (; open.Length == 0; open = Open(quests))
                {
                    // The level is compared before it is raised: at 11 it passes and becomes 12,
                    // and if nothing opens at 12 the test fails and names the unfinished quests.
                    Assert.True(world.Data.gpd.playerLevel++ < GreatestLevel, $"never offered: {string.Join(", ", quests.All.Where(quest => !quests.IsQuestCompleted(quest.questId)).Select(quest => quest.questId))}");
                    quests.UpdateNpcAndQuests();
                }
                Play(quests, open[chance.Next(open.Length)]);
            }
            // They come round again, one at a time.
            for (int again = 0; again < 5; again++) Play(quests, Assert.Single(Open(quests)));
        }
    }

    QuestSystem Begin()
    {
        (world.Data.gpd, world.Data.statsData, world.player) = (new GlobalPlayerData(), new GlobalStats(), null);
        // The last life's quest system is disposed before a new one takes its place in the same
        // world.
        world.questSystem?.Dispose();
        var saves = new QuestsSaves();
        QuestSystem quests = world.questSystem = new QuestSystem(world, saves, QuestsTree.Read(test.Stage.Content));
        quests.Begin();
        saves.questSaveMap["quest_bread"].status = EQuestStatus.PossibleToStart; // the first finished car has been heard
        return quests;
    }

    static QuestNode[] Open(QuestSystem quests) => [.. quests.All.Where(quest => quests.IsQuestAvailable(quest.questId))];

    /// <summary>
    /// The last cluster is left out of the deeds: once the others are done the quest must be
    /// submittable, and the talk with the giver ends it.
    /// </summary>
    void Play(QuestSystem quests, QuestNode quest)
    {
        Do(TalkWith(quest.Giver), ActionsSystem.ACT_TakeQuest, quest);
        Assert.True(quests.IsQuestStarted(quest.questId), quest.questId);
        foreach (ObjectivesCluster step in quest.clusters.SkipLast(1))
        {
            // The deeds of the step before must have moved the save on by exactly one cluster,
            // neither fewer nor more.
            Assert.Same(step, quest.clusters[quests.GetQuestSave(quest.questId)!.currentClusterId]);
            foreach (QuestObjective objective in step.objectives)
            {
                // Checked before the deed is told, because telling it can finish the step and
                // change what this person says.
                if (objective.objective == EObjective.TalkToNpc) Assert.StartsWith(quest.questId, TalkWith(objective.targetId).tree.npcNodes[0].lineId);
                if (objective is { objective: EObjective.DriveToPlace, target2Id: not "" }) quests.GetQuestSave(quest.questId)!.inTrunk = 1;
                // Arguments are evaluated from left to right, so Deed has filled subject and
                // second before they are passed. An objective with targetNum 0 is still told once,
                // and one with 5 is told as a single happening of 5.
                world.happenings.Tell(Deed(objective, out string subject, out string second), subject, second, Math.Max(objective.targetNum, 1));
            }
        }
        Assert.True(quests.IsQuestSubmittable(quest.questId), quest.questId);
        // On the first line: whoever walks off after that is paid all the same.
        DialogueTreeAsset thanks = TalkWith(quest.Giver);
        Assert.All(thanks.tree.Openings, line => Assert.Contains(line.actions, action => action.actionType == ActionsSystem.ACT_SubmitQuest && action.targetStr == quest.questId));
        Do(thanks, ActionsSystem.ACT_SubmitQuest, quest);
        Assert.False(quests.IsQuestStarted(quest.questId));
    }

    DialogueTreeAsset TalkWith(string person)
    {
        // The first entry whose conditions all hold wins, and the default talk steps in when none
        // does. The result depends on the quest's progress, so it is asked for anew at each stage.
        NPCConfig config = test.Stage.Content.Asset<NPCConfig>($"config/people/{person}");
        return (config.TalksIn(test.Stage.Content).Find(entry => entry.conditions.CheckAllConditionsDone(world)) ?? config.defaultDialogueEntry).tree;
    }

    /// <summary>Somewhere on the ways through the talk it must come up.</summary>
    void Do(DialogueTreeAsset talk, string what, QuestNode quest)
    {
        // Talks may lead back to earlier lines; without this set the walk would go round such a
        // loop for ever.
        var seen = new HashSet<TalkNode>();
        var left = new Stack<TalkNode>(talk.tree.Openings);
        while (left.TryPop(out TalkNode? node))
        {
            if (!seen.Add(node)) continue;
            if (node.actions.Exists(action => action.actionType == what && action.targetStr == quest.questId))
            {
                // All actions of the node found are run, but none of those on nodes passed on the
                // way. Conditions of single lines are not looked at here.
                new ActionsSystem(world).ProcessActions(node.actions);
                return;
            }
            // A connection may point to an answer or to a line. The answer is tried first, and one
            // that finds neither is skipped.
            foreach (TConnection connection in node.connections)
                if (((TalkNode?)talk.tree.AnswerAt(connection) ?? talk.tree.LineAt(connection)) is { } next)
                    left.Push(next);
        }
        Assert.Fail($"{talk.Path}: {quest.Giver} should {what} {quest.questId}");
    }

    /// <summary>
    /// Giving swaps the two targets: with targetId A and target2Id B the subject is B and the
    /// second A, while other kinds keep A, B. A kind without a case below throws, so a new
    /// objective has to be added here before its quest can be played.
    /// </summary>
    static What Deed(QuestObjective objective, out string subject, out string second)
    {
        (subject, second) = objective.objective == EObjective.GiveItemToNpc ? (objective.target2Id, objective.targetId) : (objective.targetId, objective.target2Id);
        return objective.objective switch
        {
            EObjective.PickupItem => What.PickedUp,
            EObjective.GiveItemToNpc => What.Given,
            EObjective.WinRace => What.RaceWon,
            EObjective.TalkToNpc => What.TalkedTo,
            EObjective.StartTowing => What.TrailerAttached,
            EObjective.TowToPlace => What.TrailerLeft,
            EObjective.InteractWith => What.LeverPulled,
            EObjective.HasItemsInTrunk => What.PutIntoTrunk,
            EObjective.EnterRace => What.RaceEntered,
            EObjective.DriveToPlace => What.PlaceReached,
            EObjective.PlaceItemToSlot => What.PutIntoSlot,
            _ => throw new ArgumentOutOfRangeException(nameof(objective)),
        };
    }
}
