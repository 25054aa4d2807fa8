/*
 * Checks the quest system on small quests built by hand, from taking a job to its pay, over saving
 * and loading, and in the choice of where the marker leads. Quest and Step build the data, Open
 * puts it into a tree and starts a new QuestSystem on it, and Reopen does the same on a copy of
 * the saves. Deeds are told through world.happenings, and the tests then read status, step and
 * purse. The world is fetched and not made anew, so the constructor and Dispose clear what one
 * test could leave to the next.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Jobs from the first word to the money.</summary>
[Collection(TheWorld.Name)]
public sealed class QuestTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in the order written, so the stage is there before the world is asked
    /// for.
    /// </summary>
    readonly TestStage test = new(GameContent.Shared);
    readonly GameWorld world = GameWorld.GetOrMake();
    /// <summary>
    /// Open hands this very object to the quest system, so a test can read or change the save while
    /// the quests run.
    /// </summary>
    QuestsSaves saves = new();

    /// <summary>
    /// GetOrMake may return a world that earlier tests have used, so money, experience and
    /// statistics start anew here and no player is left in it.
    /// </summary>
    public QuestTests()
    {
        (world.Data.gpd, world.Data.statsData) = (new GlobalPlayerData(), new GlobalStats());
        world.player = null;
    }

    /// <summary>
    /// The quest system goes before the stage, and the field is emptied so that the next Open does
    /// not dispose of it a second time.
    /// </summary>
    public void Dispose()
    {
        world.questSystem?.Dispose();
        world.questSystem = null;
        test.Dispose();
    }

    /// <summary>
    /// A row names the kind of step, the deed that fulfils it, the two names told with the deed,
    /// and how many are needed.
    /// </summary>
    [Theory]
    [InlineData(EObjective.PickupItem, What.PickedUp, "thing", "", 1)]
    [InlineData(EObjective.TalkToNpc, What.TalkedTo, "thing", "", 1)]
    [InlineData(EObjective.InteractWith, What.LeverPulled, "thing", "", 1)]
    [InlineData(EObjective.DriveToPlace, What.PlaceReached, "thing", "", 1)]
    [InlineData(EObjective.StartTowing, What.TrailerAttached, "thing", "", 1)]
    [InlineData(EObjective.TowToPlace, What.TrailerLeft, "thing", "place", 1)]
    [InlineData(EObjective.PlaceItemToSlot, What.PutIntoSlot, "thing", "place", 1)]
    [InlineData(EObjective.GiveItemToNpc, What.Given, "place", "thing", 3)] // the person comes first there
    [InlineData(EObjective.HasItemsInTrunk, What.PutIntoTrunk, "thing", "", 3)]
    [InlineData(EObjective.EnterRace, What.RaceEntered, "thing", "", 1)]
    [InlineData(EObjective.WinRace, What.RaceWon, "thing", "", 1)]
    public void OnlyTheDeedThatWasAskedForCounts(EObjective kind, What what, string subject, string second, int amount)
    {
        // For an amount of 1 the step gets a number of 0, and a single deed must still be enough.
        // Quest b stays undone, so the purse holds only the pay for a and no bonus for having
        // finished them all.
        QuestSystem quests = Open(Quest("a", Step(kind, amount > 1 ? amount : 0)), Quest("b", Step(kind)));
        quests.TakeQuestWithLogic(quests.GetQuestConfig("a")!);
        // Four near misses come before the right deed: another kind, another subject, another
        // second name, and one too few. None of them may finish the quest.
        world.happenings.Tell(what == What.PickedUp ? What.TalkedTo : What.PickedUp, subject, second, amount);
        world.happenings.Tell(what, "other", second, amount);
        if (second != "") world.happenings.Tell(what, subject, "other", amount);
        if (amount > 1) world.happenings.Tell(what, subject, second, amount - 1);
        Assert.True(quests.IsQuestStarted("a"));
        world.happenings.Tell(what, subject, second, amount);
        Assert.True(quests.IsQuestCompleted("a"));
        Assert.Equal(100, world.purse.Money);
    }

    [Fact]
    public void AJobIsPaidOnceHoweverItIsInterruptedAndOpensTheNext()
    {
        QuestNode[] story = [Quest("a", Step(EObjective.DriveToPlace), Step(EObjective.PickupItem, id: 1), Step(EObjective.SubmitToNpc, id: 2)), Quest("b", Step(EObjective.TalkToNpc))];
        QuestSystem quests = Open(story);
        // In a chain only the first quest is open, so taking the second is refused.
        Assert.Equal((true, false), (quests.IsQuestAvailable("a"), quests.IsQuestAvailable("b")));
        Assert.False(quests.TakeQuestWithLogic(story[1]));
        Assert.True(quests.TakeQuestWithLogic(story[0]));
        Assert.Same(story[0], quests.trackedQuest);

        world.happenings.Tell(What.PickedUp, "thing"); // before he was asked for it
        // The pick-up belongs to the second step. It is remembered but does not move the quest on,
        // which still waits for the place.
        Assert.Equal(0, quests.GetQuestSave("a")!.currentClusterId);
        quests = Reopen(story);
        Assert.Same(story[0], quests.trackedQuest);
        world.happenings.Tell(What.PlaceReached, "thing");
        Assert.True(quests.IsQuestSubmittable("a"));
        // Reaching the place ends step 0, and step 1 was done beforehand, so the quest goes from 0
        // straight to 2. Nothing is paid before it is handed in.
        Assert.Equal((2, 0), (quests.GetQuestSave("a")!.currentClusterId, world.purse.Money));

        quests = Reopen(story);
        // Handed in twice, then loaded and handed in once more: 100 and 10 must have been paid
        // just once.
        for (int i = 0; i < 2; i++) quests.SubmitQuest(story[0]);
        quests = Reopen(story);
        quests.SubmitQuest(story[0]);
        Assert.Equal((100, 10), (world.purse.Money, world.Data.gpd.playerExp));
        Assert.Equal((true, null), (quests.IsQuestAvailable("b"), quests.trackedQuest));
    }

    [Fact]
    public void WhatIsPutBackOrFailsStartsAnewAndARaceIsDrivenToItsEnd()
    {
        QuestNode race = Quest("race", Step(EObjective.WinRace));
        race.isQuestRace = true;
        QuestNode bread = Quest("bread", Step(EObjective.DriveToPlace), Step(EObjective.TalkToNpc, id: 1));
        bread.activation = QActivationType.Global;
        // Without a chain both quests are open from the beginning.
        QuestSystem quests = Open(isChain: false, bread, race);
        Assert.True(quests.IsQuestStarted("bread")); // by itself
        world.happenings.Tell(What.PlaceReached, "thing");
        quests.AbandonCurrentQuest();
        Assert.True(quests.IsQuestAvailable("bread"));
        Assert.Null(quests.trackedQuest);
        // A deed told while the job is given back must not count, so after taking it again he is
        // at step 0.
        world.happenings.Tell(What.PlaceReached, "thing");
        quests.TakeQuestWithLogic(bread);
        Assert.Equal(0, quests.GetQuestSave("bread")!.currentClusterId);
        quests.FailQuest("bread");

        quests.TakeQuestWithLogic(race);
        // Giving up has no effect on a race, which ends only by being failed or won.
        quests.AbandonCurrentQuest();
        Assert.True(quests.IsQuestStarted("race"));
        quests.FailQuest("race");
        Assert.Equal((true, true), (quests.IsQuestAvailable("bread"), quests.IsQuestAvailable("race")));
        Assert.Equal(0, world.purse.Money);
    }

    /// <summary>Whoever tells how many there are now has counted those before.</summary>
    [Fact]
    public void ThingsAreCountedOnce()
    {
        QuestNode crates = Quest("a", Step(EObjective.GiveItemToNpc, 5));
        QuestSystem quests = Open(crates);
        quests.TakeQuestWithLogic(crates);
        for (int number = 1; number <= 5; number++)
        {
            Assert.True(quests.IsQuestStarted("a"));
            // The number told is the total so far and not what was added. Summed up, 1 + 2 + 3
            // would finish a job for five at the third call.
            world.happenings.Tell(What.Given, "place", "thing", number);
            Assert.Equal(number, quests.GetQuestSave("a")!.GetObjectiveSave(0).objNumCurrent);
        }
        Assert.True(quests.IsQuestCompleted("a"));
    }

    /// <summary>Also for whoever gives the job back in between, and brings some of them again.</summary>
    [Fact]
    public void WhatIsPaidPieceByPieceIsPaidOnceForEach()
    {
        QuestNode crates = Quest("a", Step(EObjective.GiveItemToNpc, 3), Step(EObjective.SubmitToNpc, id: 1));
        crates.clusters[0].objectives[0].forEach = new Reward { money = 10 };
        QuestSystem quests = Open(crates, Quest("b", Step(EObjective.TalkToNpc)));
        List<float> paid = [];
        // In the first round he brings two and gives the job back, in the second he brings the
        // rest and hands it in.
        foreach (int[] brought in (int[][])[[1, 2], [1, 3]])
        {
            quests.TakeQuestWithLogic(crates);
            foreach (int number in brought)
            {
                world.happenings.Tell(What.Given, "place", "thing", number);
                paid.Add(world.purse.Money);
            }
            if (brought[^1] == 3) quests.SubmitQuest(crates);
            else quests.AbandonCurrentQuest();
        }
        // The first two bring 10 each. After the job is taken again, a total of 1 pays nothing,
        // because two have been paid for, and a total of 3 pays for one more.
        Assert.Equal([10, 20, 20, 30], paid);
        // 30 for the pieces and 100 for the job. Handing in sets the count of paid pieces back to
        // 0.
        Assert.Equal((130, 0), (world.purse.Money, quests.GetQuestSave("a")!.GetObjectiveSave(0).paid)); // the next round is paid anew
    }

    [Theory]
    [InlineData(QActivationType.PickupItem, What.PickedUp)]
    [InlineData(QActivationType.EnterLocation, What.PlaceReached)]
    public void AFindOrAPlaceCanBeginAJob(QActivationType activation, What what)
    {
        QuestNode quest = Quest("a", Step(EObjective.TalkToNpc));
        (quest.activation, quest.activationId) = (activation, "key");
        QuestSystem quests = Open(quest);
        // First the right deed with a wrong name, then the right name with a wrong deed. Only both
        // together begin the job.
        world.happenings.Tell(what, "other");
        world.happenings.Tell(What.TalkedTo, "key");
        Assert.False(quests.IsQuestStarted("a"));
        world.happenings.Tell(what, "key");
        Assert.True(quests.IsQuestStarted("a"));
    }

    [Fact]
    public void WhoIsAskedForThePlaceWhereHeStandsHasArrived()
    {
        // The player is inside before the job is taken, so nobody will tell of his arrival. Taking
        // the job has to look at the markers itself.
        world.placeMarkers.Add(new SceneObject("thing").Add(new PlaceMarker { playerInside = true }));
        QuestNode quest = Quest("a", Step(EObjective.DriveToPlace), Step(EObjective.EnterRace, id: 1));
        QuestSystem quests = Open(quest);
        quests.TakeQuestWithLogic(quest);
        // The world outlives the test, so the marker is taken out before an assertion can end it.
        world.placeMarkers.Clear();
        Assert.Equal(1, quests.GetQuestSave("a")!.currentClusterId);
    }

    [Fact]
    public void WhoBringsThingsByHandNeedsNoTrunk()
    {
        // The same thing is wanted three times: two in the trunk, two given away, and two in the
        // trunk again.
        QuestNode quest = Quest("a", Step(EObjective.HasItemsInTrunk, 2), Step(EObjective.GiveItemToNpc, 2, id: 1), Step(EObjective.HasItemsInTrunk, 2, id: 2));
        quest.clusters[1].objectives[0].targetId = "somebody";
        quest.clusters[1].objectives[0].target2Id = "thing";
        QuestSystem quests = Open(quest);
        quests.TakeQuestWithLogic(quest);
        world.happenings.Tell(What.Given, "thing", "somebody", 1);
        // One given by hand is counted in step 1 while the quest still stands at step 0.
        Assert.Equal((0, 1), (quests.GetQuestSave("a")!.currentClusterId, quests.GetQuestSave("a")!.objectives[1].objNumCurrent));
        world.happenings.Tell(What.Given, "thing", "somebody", 2);
        // The second one fulfils the giving and with it the trunk step before it. The trunk step
        // after the giving still has to be done.
        Assert.Equal(2, quests.GetQuestSave("a")!.currentClusterId);
    }

    [Fact]
    public void NobodyTakesWhatHeWantsLaterAndElsewhere()
    {
        QuestNode quest = Quest("a", Step(EObjective.GiveItemToNpc), Step(EObjective.EnterRace, id: 1), Step(EObjective.GiveItemToNpc, 3, id: 2));
        // The first and the last step want the same thing from the same person, with a race
        // between them.
        foreach (int step in (int[])[0, 2]) (quest.clusters[step].objectives[0].targetId, quest.clusters[step].objectives[0].target2Id) = ("captain", "lamp");
        QuestSystem quests = Open(quest);
        Assert.False(quests.IsWaitingFor("lamp", "captain"));
        quests.TakeQuestWithLogic(quest);
        Assert.Equal((true, false, false), (quests.IsWaitingFor("lamp", "captain"), quests.IsWaitingFor("lamp", "other"), quests.IsWaitingFor("bell", "captain")));
        world.happenings.Tell(What.Given, "lamp", "captain", 1);
        // The last step wants lamps as well, but the race comes first, so for now no lamp is taken
        // from him.
        Assert.False(quests.IsWaitingFor("lamp", "captain"));
        quests.SetObjectiveCompleted(quest, 1);
        Assert.True(quests.IsWaitingFor("lamp", "captain"));
    }

    [Fact]
    public void WhenAllAreHelpedThereIsOneBonusAndFinishedJobsComeRound()
    {
        QuestNode[] all = [Quest("a", Step(EObjective.SubmitToNpc)), Quest("b", Step(EObjective.SubmitToNpc)), Quest("c", Step(EObjective.SubmitToNpc))];
        QuestSystem quests = Open(all);
        foreach (QuestNode quest in all)
        {
            // Each one opens the next, so they can only be taken in this order.
            Assert.True(quests.TakeQuestWithLogic(quest));
            quests.SubmitQuest(quest);
        }
        Assert.Equal(300 + world.economy.allquestsCompletedReward, world.purse.Money);
        // With all done, just one quest is open again, not the whole round at once.
        Assert.Equal(1, all.Count(quest => quests.IsQuestAvailable(quest.questId)));

        QuestNode again = all.First(quest => quests.IsQuestAvailable(quest.questId));
        quests.TakeQuestWithLogic(again);
        quests = Reopen(all);
        Assert.True(quests.showAllCompleted); // until he has read it
        // Beginning a new round while loading must not reset the job that he has taken already.
        Assert.True(quests.IsQuestStarted(again.questId)); // what he is at is never wiped
        Assert.Equal(1, all.Count(quest => quests.IsQuestAvailable(quest.questId)));
        quests.SubmitQuest(again);
        // 300 for the first round and 50 for the repeated job, with the bonus still counted once.
        Assert.Equal(350 + world.economy.allquestsCompletedReward, world.purse.Money); // the second time pays half
        Assert.False(quests.IsQuestAvailable(again.questId)); // or he would pay for it again at once
    }

    [Fact]
    public void WhoeverHasSeveralJobsAsksForTheOneThatHasWaitedLongest()
    {
        QuestSystem quests = world.questSystem = Open(isChain: false, Quest("bell", Step(EObjective.SubmitToNpc)), Quest("lamps", Step(EObjective.SubmitToNpc)));
        // The job done less often goes first: 1 against 2 means that the lamps are offered and the
        // bell has to wait.
        quests.GetQuestSave("bell")!.timesCompleted = 2;
        quests.GetQuestSave("lamps")!.timesCompleted = 1;
        Assert.Equal((false, true), (IsOffered("bell"), IsOffered("lamps")));
        quests.TakeQuestWithLogic(quests.GetQuestConfig("lamps")!);
        // Once the lamps are taken they no longer stand before the bell.
        Assert.True(IsOffered("bell"));

        bool IsOffered(string quest) => new PlayerCondition { type = EPlayerCondition.QuestAvailable, targetStr = quest }.CheckPlayerCondition(world);
    }

    [Fact]
    public void WhoWasPutOffAsksLastAndNobodyElsePushesIn()
    {
        // Distances are measured along X from the origin, as there is no player in the world: 10,
        // 300 and 200.
        Transform rosa = Person("rosa", away: 10), ilka = Person("ilka", away: 300);
        Person("pell", away: 200);
        QuestNode[] all = [Quest("crates", For("rosa")), Quest("bell", For("pell")), Quest("mail", For("ilka"))];
        QuestSystem quests = Open(isChain: false, all);
        Assert.Equal("crates", Offer());
        quests.NoteHeard("rosa");
        // Rosa was heard and not helped, so she goes to the back. Of the other two pell is nearer,
        // with 200 against 300.
        Assert.Equal("bell", Offer());
        (rosa.Position, ilka.Position) = (new(70, 0, 0), new(20, 0, 0)); // he went on
        // Both others are nearer now, but an offer once made stays until it is taken or put off.
        Assert.Equal("bell", Offer());
        saves = RecordText.Copy(saves);
        quests = Open(isChain: false, all); // and came back the next day
        // The offer and the order of those put off come out of the save, not out of memory.
        Assert.Equal("bell", Offer());
        quests.TakeQuestWithLogic(quests.GetQuestConfig("bell")!);
        // Ilka has not been put off and comes before rosa, who has.
        Assert.Equal("mail", Offer());
        quests.NoteHeard("ilka"); // now he has put off everybody
        // When all have been put off, the one who was put off first comes round again, though ilka
        // at 20 is nearer than rosa at 70.
        Assert.Equal("crates", Offer());

        string? Offer()
        {
            // NearestOffer is worked out only in this call, so it has to come first.
            quests.UpdateQuestTargets(1);
            return quests.NearestOffer?.questId;
        }

        static QuestObjective For(string person) => new() { objective = EObjective.SubmitToNpc, targetId = person };

        Transform Person(string name, float away)
        {
            SceneObject person = test.Add(name);
            // The person is switched off before the controller is added, as only name and place
            // matter here.
            person.Active = false;
            person.Transform.Position = new(away, 0, 0);
            person.Add(new NpcController { nameId = name });
            return person.Transform;
        }
    }

    [Fact]
    public void AnOldSaveGoesOn()
    {
        // This save does not fit the tree: one quest is gone, another has three steps where the
        // tree now has two, and the third has none at all.
        saves = RecordText.Read<QuestsSaves>("""
            {"questSaveMap":{
              "gone":{"id":"gone","status":2,"currentClusterId":1,"clusters":[{"completed":true}],"objectives":{"0":{"id":0,"completed":true}}},
              "a":{"id":"a","status":2,"currentClusterId":0,"clusters":[{"completed":false},{"completed":false},{"completed":false}],"objectives":{"3":{"id":3,"objNumCurrent":0,"completed":true}}},
              "b":{"id":"b","status":6,"clusters":[],"objectives":{}}},
             "collectedItemsSaves":{"box":{"items":[{"collected":true}]}},"trackedQuestId":"gone"}
            """);
        QuestNode quest = Quest("a", Step(EObjective.PickupItem, id: 3), Step(EObjective.TalkToNpc, id: 4));
        QuestSystem quests = Open(isChain: false, quest, Quest("b", Step(EObjective.TalkToNpc)));
        // The tracked quest is gone, so the one that is still under way takes its place.
        Assert.Same(quest, quests.trackedQuest);
        // Objective 3 is marked as done, so loading moves the quest on to step 1 and cuts its list
        // of steps to the two that exist.
        Assert.Equal((1, 2), (quests.GetQuestSave("a")!.currentClusterId, quests.GetQuestSave("a")!.clusters.Count));
        Assert.True(quests.IsQuestAvailable("b"));
        // What the tree does not know is kept and written back, so nothing is lost from the save.
        Assert.Contains("\"gone\":{\"id\":\"gone\",\"status\":2", RecordText.Write(saves));
        Assert.Contains("\"box\":{\"items\":[{\"collected\":true}]}", RecordText.Write(saves));
    }

    /// <summary>
    /// The last value lists the stages at which the condition holds, in the order in which the test
    /// passes through them.
    /// </summary>
    [Theory]
    [InlineData(EPlayerCondition.QuestAvailable, 0, "available")]
    [InlineData(EPlayerCondition.QuestStarted, 0, "started ready")]
    [InlineData(EPlayerCondition.QuestReadyToSubmit, 0, "ready")]
    [InlineData(EPlayerCondition.QuestCompleted, 0, "completed")]
    [InlineData(EPlayerCondition.QuestNotStarted, 0, "unknown available completed")]
    [InlineData(EPlayerCondition.Current_Objectives_Cluster, 0, "started")]
    [InlineData(EPlayerCondition.Current_Objectives_Cluster, 1, "ready")]
    [InlineData(EPlayerCondition.Current_ObjectivesCluster_Above, 1, "ready completed")]
    [InlineData(EPlayerCondition.Current_ObjectivesCluster_Below, 1, "available started")]
    [InlineData(EPlayerCondition.ObjectiveCompleted, 0, "ready completed")]
    [InlineData(EPlayerCondition.ObjectiveNotCompleted, 0, "available started")]
    [InlineData(EPlayerCondition.ObjectiveNotCompleted, 7, "")]
    [InlineData(EPlayerCondition.HasPremium, 0, "")]
    public void ConditionsKnowHowFarAQuestIs(EPlayerCondition type, int number, string holdsWhen)
    {
        QuestNode quest = Quest("a", Step(EObjective.PickupItem), Step(EObjective.SubmitToNpc, id: 1));
        QuestSystem quests = world.questSystem = Open(quest);
        var condition = new PlayerCondition { type = type, targetStr = "a", targetNum = number };
        List<string> held = [];
        // The same condition about a quest that does not exist. Only QuestNotStarted may hold for
        // it.
        if (new PlayerCondition { type = type, targetStr = "nobody's", targetNum = number }.CheckPlayerCondition(world)) held.Add("unknown");
        Note("available");
        quests.TakeQuestWithLogic(quest);
        Note("started");
        world.happenings.Tell(What.PickedUp, "thing");
        Note("ready");
        saves.looping = true;
        // Marked in the save itself, so neither pay nor a new round comes into it.
        saves.questSaveMap["a"].SetCompleted();
        Note("completed");
        // A quest that is ready counts as started too, so QuestStarted gives "started ready".
        Assert.Equal(holdsWhen, string.Join(' ', held));

        void Note(string when)
        {
            if (condition.CheckPlayerCondition(world)) held.Add(when);
        }
    }

    [Fact]
    public void NobodyIsSentAnywhereWithEmptyHands()
    {
        Entity lamp = test.Add("lamp").Add(new Entity { nameId = "lamp" });
        lamp.Transform.Position = new(100, 0, 0);
        world.props.Add(lamp);
        PlaceMarker marker = test.Add("thing").Add(new PlaceMarker());
        marker.Transform.Position = new(500, 0, 0);
        world.placeMarkers.Add(marker);
        QuestObjective drive = Step(EObjective.DriveToPlace);
        // A drive with a second target means that this thing has to be brought along.
        drive.target2Id = "lamp";
        QuestSystem quests = Open(Quest("lamps", drive, Step(EObjective.SubmitToNpc, id: 1)));
        quests.TakeQuestWithLogic(quests.GetQuestConfig("lamps")!);
        quests.UpdateQuestTargets(1);
        // The lamp is neither with him nor in the trunk, so the marker leads to it and not to the
        // place.
        Assert.Same(lamp.Transform, quests.pathTargetPoint1);
        marker.SetPlayerInside(true);
        // Arriving without the lamp does not fulfil the step.
        Assert.False(quests.IsQuestSubmittable("lamps"));

        world.props.Remove(lamp); // into the trunk
        // The trunk itself is not needed here: the thing is gone from the world and the save
        // counts it as loaded.
        quests.GetQuestSave("lamps")!.inTrunk = 1;
        quests.UpdateQuestTargets(1);
        Assert.Same(marker.Transform, quests.pathTargetPoint1);
        // Told again without his having left in between, and now it counts, because the lamp is
        // there.
        marker.SetPlayerInside(true);
        Assert.True(quests.IsQuestSubmittable("lamps"));
    }

    [Theory]
    [InlineData(80, "one")] // halfway between two nobody turns round
    [InlineData(30, "other")]
    public void TheMarkerStaysWithWhatOneIsOnTheWayTo(float otherAway, string expected)
    {
        Entity one = Thing("one", 100), other = Thing("other", 300);
        QuestSystem quests = Open(Quest("crates", Step(EObjective.PickupItem)));
        quests.TakeQuestWithLogic(quests.GetQuestConfig("crates")!);
        quests.UpdateQuestTargets(1);
        Assert.Same(one.Transform, quests.pathTargetPoint1);
        other.Transform.Position = new(otherAway, 0, 0);
        // At 80 the other one is nearer than the 100 of the first, but not by enough to turn him
        // round. At 30 it is.
        quests.UpdateQuestTargets(1);
        Assert.Equal(expected, quests.pathTargetPoint1!.Object.Name);

        Entity Thing(string name, float away)
        {
            SceneObject made = test.Add(name);
            made.Transform.Position = new(away, 0, 0);
            Entity thing = made.Add(new Entity { nameId = "thing" });
            world.props.Add(thing);
            return thing;
        }
    }

    /// <summary>
    /// With one crate loaded and another 820 away, a person 50 away is visited first. At 70 the
    /// marker leads on to the next crate.
    /// </summary>
    [Theory]
    [InlineData(50, "rosa")]
    [InlineData(70, "left")]
    public void WhoeverPassesWithSomeOfThemBringsThoseFirst(float away, string expected)
    {
        SceneObject rosa = test.Add("rosa");
        rosa.Active = false;
        rosa.Transform.Position = new(away, 0, 0);
        rosa.Add(new NpcController { nameId = "thing" });
        SceneObject place = test.Add("trunk");
        CarTrunk trunk = place.Add(new CarTrunk { room = place.Add(new BoxCollider { Size = Vector3.One, IsTrigger = true }) });
        foreach ((string name, float there) in new[] { ("loaded", 0f), ("left", 820f) })
        {
            SceneObject made = test.Add(name);
            made.Transform.Position = new(there, 0, 0);
            made.Add<Body>().Motion = Motion.Kinematic;
            made.Add(new BoxCollider { Size = new Vector3(0.3f) });
            made.Add<PlaceableProp>();
            world.props.Add(made.Add(new GenericHeldProp { nameId = "place" }));
            made.Add<TrunkItem>();
        }
        // One frame lets the new objects begin before the quests ask for them.
        test.Run(1);
        QuestSystem quests = Open(Quest("crates", Step(EObjective.GiveItemToNpc, 5)));
        quests.TakeQuestWithLogic(quests.GetQuestConfig("crates")!);
        quests.UpdateQuestTargets(1);
        Assert.Equal("loaded", quests.pathTargetPoint1!.Object.Name);
        // The world's list may still hold a thing of the same name from the case before, so the
        // last living one is taken.
        trunk.PlaceItemToFreeSlot(default, world.props.Last(static thing => thing.IsAlive() && thing.Object.Name == "loaded").Object.Get<TrunkItem>()!);
        quests.UpdateQuestTargets(1);
        Assert.Equal(expected, quests.pathTargetPoint1!.Object.Name);
    }

    [Fact]
    public void WhoeverGetsToAPlaceIsToldWhetherItLiesThere()
    {
        // The thing lies 20 from the far place and 220 from the near one, so the far one is its
        // hiding place.
        Transform thing = At(320), near = At(100), far = At(300);
        List<string> searched = [];
        var places = new Hideouts(thing, [near, far], searched);
        LookRound(70, seconds: 20);
        // From 70 it is 30 to the near place, which is too far to have searched it, however long
        // he stays.
        Assert.Equal([near, far], places.Left);
        LookRound(95, seconds: 20);
        // At 5 away the near place is ruled out and struck off.
        Assert.Equal([far], places.Left);
        LookRound(280, seconds: 20);
        // Twenty seconds at 20 from the right place do not find it, while two seconds at 10 do.
        Assert.False(places.IsFound);
        LookRound(290, seconds: 2);
        Assert.Equal([far], places.Left);
        // The right place stays in the list and IsFound is set, so an emptied list is not the sign
        // of success.
        Assert.True(places.IsFound);
        // The list of searched places is all that the new object is given of the past, and it is
        // enough to leave out the near one.
        Assert.Equal([far], new Hideouts(thing, [near, far], searched).Left); // the next day

        Transform At(float place)
        {
            SceneObject made = test.Add($"place {place}");
            made.Transform.Position = new(place, 0, 0);
            return made.Transform;
        }

        void LookRound(float from, int seconds)
        {
            for (int i = 0; i < seconds; i++) places.LookRound(new(from, 0, 0), 1);
        }
    }

    [Theory]
    [InlineData("quest_cake", "ui/vehicle/bumps")]
    [InlineData("quest_weather", "workshop/props/weather_machine")]
    [InlineData("quest_wreaths", "")]
    public void WhatAJobHasCountedCountsTheNextDay(string id, string prop)
    {
        // Takes the quest from the game's own tree, so its steps and numbers are the real ones.
        QuestNode quest = QuestsTree.Read(GameContent.Shared).nodes.Select(static node => node.quest).First(quest => quest.questId == id);
        SceneObject? thing = Wake();
        world.Data.gpd.playerLevel = 20;
        QuestSystem quests = Open(quest);
        Assert.True(quests.TakeQuestWithLogic(quest));
        test.Run(2);
        GetOn(3);
        test.Run(2);

        // Everything of the first day is taken away, quest system, logic and prop, so that the
        // count can come only from the save.
        quests.Dispose();
        List<Logic> yesterday = [];
        test.Stage.Scenes.FindAll(yesterday);
        foreach (Logic logic in yesterday) logic.Object.Destroy();
        thing?.Destroy();
        test.Run(2);
        // The prop is made anew before the quests are loaded, as on the first day.
        thing = Wake();
        quests = Reopen(quest);
        test.Run(2);
        Assert.Equal(3, Counted());

        SceneObject? Wake() => prop == "" ? null : test.Stage.Content.Template(prop).Spawn();

        void GetOn(int steps)
        {
            // Three steps in the way that suits the job: three shakes, the first three parts put
            // in, or one message with a total of three.
            if (thing?.GetInTree<CarefulDriveUI>(includeInactive: true) is { } bumps) bumps.Shake(steps);
            else if (thing?.Get<AssembledProp>() is { } machine) machine.Parts[..steps].ForEach(static part => part.PlayInstallAnimation());
            else world.happenings.Tell(What.Given, "wreath", "npc_moll", steps);
        }

        // For the machine the parts themselves are counted and not the save, which proves that
        // loading has put them back in.
        int Counted() => thing?.Get<AssembledProp>() is { } machine ? machine.Parts.Count(static part => part.IsInstalled)
            : id == "quest_cake" ? quests.GetQuestSave(id)!.bumps : quests.GetQuestSave(id)!.GetObjectiveSave(1).objNumCurrent;
    }

    [Fact]
    public void FiftyQuestsHearOfADeedInNoTime()
    {
        const int Times = 200;
        // With 1000 asked for and at most 199 told, the first step is never finished, so each call
        // finds all fifty quests waiting.
        QuestNode[] many = [.. Enumerable.Range(0, 50).Select(number => Quest($"quest {number}", Step(EObjective.HasItemsInTrunk, 1000), Step(EObjective.DriveToPlace, id: 1), Step(EObjective.TalkToNpc, id: 2)))];
        QuestSystem quests = Open(isChain: false, many);
        foreach (QuestNode quest in many) quests.TakeQuestWithLogic(quest);
        // One deed told to all of them may take a tenth of a millisecond. This also runs the code
        // before allocation is measured.
        Assert.InRange(Cost.Of(() => world.happenings.Tell(What.PutIntoTrunk, "thing"), limit: 0.1), 0, 0.1);
        Assert.Equal(0, Allocated.By(() =>
        {
            for (int i = 0; i < Times; i++)
            {
                world.happenings.Tell(What.PutIntoTrunk, "thing", amount: i);
                quests.UpdateQuestTargets(1);
            }
        }));
    }

    /// <summary>
    /// Each step gets a cluster of its own, so currentClusterId is simply the number of the step he
    /// is at.
    /// </summary>
    static QuestNode Quest(string id, params QuestObjective[] steps) => new()
    {
        questId = id, activation = QActivationType.FromNpc,
        mainReward = new Reward { money = 100, experience = 10 },
        clusters = [.. steps.Select(step => new ObjectivesCluster { objectives = [step] })],
    };

    /// <summary>
    /// The id has to differ within a quest, because progress is kept under it. A drive gets no
    /// second target, as that would be a thing to bring along.
    /// </summary>
    static QuestObjective Step(EObjective kind, int number = 0, int id = 0) => new() { id = id, objective = kind, targetId = "thing", target2Id = kind == EObjective.DriveToPlace ? "" : "place", targetNum = number };

    /// <summary>One behind the other.</summary>
    QuestSystem Open(params QuestNode[] all) => Open(isChain: true, all);

    QuestSystem Open(bool isChain, params QuestNode[] all)
    {
        var tree = new QuestsTree();
        // In a chain node 0 is the start and each points to the next number. The last one points
        // to a number that no node has.
        foreach ((int number, QuestNode quest) in all.Index())
            tree.nodes.Add(new QuestTreeNode { id = number, quest = quest, isStartNode = !isChain || number == 0, connections = isChain ? [new TConnection { input = new TNPort { nodeId = number + 1 } }] : [] });
        // The old system is disposed of first, or both would hear the same deeds and write into
        // the saves.
        world.questSystem?.Dispose();
        world.questSystem = new QuestSystem(world, saves, tree);
        world.questSystem.Begin();
        return world.questSystem;
    }

    /// <summary>After the game was ended and started.</summary>
    QuestSystem Reopen(params QuestNode[] all)
    {
        // The new system works on a copy, so nothing that the old one still holds can reach it.
        saves = RecordText.Copy(saves);
        return Open(all);
    }
}
