/*
 * Checks how luggage is stowed in a CarTrunk and how a quest's race can be started, ended and
 * tried again, and measures what the yard's things cost per run. The trunk tests build a small
 * room from a trigger box, make items with Luggage, call Put, let some frames run and then compare
 * local positions. The race test hangs a Host of its own on the GameWorld, which decides how the
 * race goes, and clears the world afterwards.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ErrandTests
{
    [Fact]
    public void ATrunkHasRoomForOneMoreAndCountsWhatLiesInIt()
    {
        using var test = new TestStage();
        SceneObject place = test.Add("trunk");
        CarTrunk trunk = place.Add(new CarTrunk { room = place.Add(new BoxCollider { Size = new Vector3(1.1f, 0.45f, 0.55f), IsTrigger = true }) });
        TrunkItem[] crates = [.. Enumerable.Range(0, 4).Select(number => Make("crate"))];
        TrunkItem bell = Make("bell");
        test.Run(1);
        // All five are put at the same point, so the trunk has to find them places of their own.
        foreach (TrunkItem item in (TrunkItem[])[.. crates, bell]) trunk.Put(item.Object.Get<PlaceableProp>()!, Vector3.Zero);
        test.Run(10);
        Assert.Equal((4, 1, 0), (trunk.CountItems("crate"), trunk.CountItems("bell"), trunk.CountItems("cake")));
        Vector3[] places = [.. crates.Append(bell).Select(item => item.Transform.LocalPosition)];
        // Items are 0.3 wide and halved in the trunk, so 0.15. Two that are nearer than 0.14 in
        // both X and Z would overlap or stand on each other; comparing the indexes takes each pair
        // once.
        Assert.DoesNotContain(places.Index(), one => places.Index().Any(other => one.Index < other.Index && Vector3.Abs(one.Item - other.Item) is { X: < 0.14f, Z: < 0.14f }));
        Assert.Equal(new Vector3(0.5f), bell.Transform.LocalScale);

        Vector3 freed = crates[1].Transform.LocalPosition;
        Assert.True(crates[1].TakeFromTrunk());
        Assert.False(crates[1].TakeFromTrunk());
        Assert.Equal((3, Vector3.One), (trunk.CountItems("crate"), crates[1].Transform.LocalScale));
        // Put takes a point in the world while the place was read in the trunk's own space, hence
        // the conversion. The gap left by the crate has to be found again exactly.
        trunk.Put(crates[1].Object.Get<PlaceableProp>()!, place.Transform.PointToWorld(freed));
        test.Run(10);
        Assert.Equal(freed, crates[1].Transform.LocalPosition);

        // Loudspeakers fill the floor: what comes now must still be found.
        SceneObject loudspeakers = test.Add("loudspeakers");
        loudspeakers.Layer = Layer.CarPart;
        loudspeakers.Transform.Position = new Vector3(0, -0.1f, 0);
        // The box is 0.2 high around -0.1, so its top lies at 0, where the umbrella has to stand.
        loudspeakers.Add(new BoxCollider { Size = new Vector3(1.1f, 0.2f, 0.55f) });
        test.Run(1);
        trunk.Put(Make("umbrella").Object.Get<PlaceableProp>()!, Vector3.Zero);
        test.Run(10);
        // The item that was put in last is the last child of the trunk.
        Assert.Equal(0, place.Children[^1].Transform.LocalPosition.Y, 0.01f);

        // Under the lid above higher ones nothing fits any more, and neither does it in a gap beside them.
        loudspeakers.Transform.Position = Vector3.Zero;
        // The box now reaches up to 0.1 and the lid is at 0.225, which leaves 0.125 above it.
        // Beside it (1.1 - 0.86) / 2 = 0.12 is left on either side. An item needs 0.15, so the
        // seat is the only way out.
        loudspeakers.Get<BoxCollider>()!.Size = new Vector3(0.86f, 0.2f, 0.55f);
        SceneObject seat = test.Add("seat");
        seat.Transform.Position = new Vector3(0, 0.2f, 1);
        trunk.seats = [new CarSeat { seat = seat.Transform }];
        test.Run(1);
        TrunkItem last = Make("crate");
        // True says that the item went to a seat. It still counts as luggage, which makes it the
        // fifth crate.
        Assert.True(trunk.Put(last.Object.Get<PlaceableProp>()!, Vector3.Zero));
        test.Run(10);
        Assert.True(trunk.IsOnSeat(last.Transform) && !trunk.IsOnSeat(bell.Transform));
        Assert.Equal(5, trunk.CountItems("crate"));

        TrunkItem Make(string kind) => Luggage(test, kind);
    }

    [Fact]
    public void NothingIsPutIntoLoudspeakersThatReachUpToTheLid()
    {
        using var test = new TestStage();
        SceneObject place = test.Add("trunk"), loudspeakers = test.Add("loudspeakers");
        CarTrunk trunk = place.Add(new CarTrunk { room = place.Add(new BoxCollider { Size = new Vector3(1.1f, 0.45f, 0.55f), IsTrigger = true }) });
        loudspeakers.Layer = Layer.CarPart;
        // The box fills Z from 0 to 0.28 and is higher than the room. Free is the half from -0.275
        // to 0, where an item 0.15 deep has its middle between -0.2 and -0.075, although Put is
        // asked for 0.2.
        loudspeakers.Add(new BoxCollider { Center = new Vector3(0, 0, 0.14f), Size = new Vector3(1.1f, 0.6f, 0.28f) });
        TrunkItem crate = Luggage(test, "crate");
        test.Run(1);
        trunk.Put(crate.Object.Get<PlaceableProp>()!, new Vector3(0, 0, 0.2f));
        test.Run(10);
        Assert.True(crate.Transform.LocalPosition.Z < -0.1f, $"{crate.Transform.LocalPosition}");
    }

    [Fact]
    public void OfACakeOneTakesTheTopAndOnASeatTheRestSinks()
    {
        using var test = new TestStage();
        GenericHeldProp[] tiers = [.. Enumerable.Range(0, 3).Select(number =>
        {
            TrunkItem tier = Luggage(test, "tier");
            // Each tier is 0.3 high, so at these heights they touch and form one stack.
            tier.Transform.Position = new Vector3(3, number * 0.3f, 0);
            return tier.Object.Get<GenericHeldProp>()!;
        })];
        test.Run(1);
        Assert.Same(tiers[2], tiers[0].prop.TopOfStack(tiers[0]));

        SceneObject place = test.Add("trunk"), seat = test.Add("seat");
        seat.Transform.Position = new Vector3(0, 0.2f, 1);
        // A room of 0.1 is too small for an item of 0.15, so all three tiers end up on the seat.
        CarTrunk trunk = place.Add(new CarTrunk { room = place.Add(new BoxCollider { Size = new Vector3(0.1f), IsTrigger = true }), seats = [new CarSeat { seat = seat.Transform }] });
        foreach (GenericHeldProp tier in tiers) trunk.Put(tier.prop, Vector3.Zero);
        test.Run(60);
        float low = tiers[1].Transform.LocalPosition.Y;
        Assert.True(tiers[2].Transform.LocalPosition.Y > low);
        // The one in the middle goes, and the top one must take its height without waiting for a
        // frame.
        tiers[1].Object.Get<TrunkItem>()!.TakeFromTrunk();
        Assert.Equal(low, tiers[2].Transform.LocalPosition.Y, 0.001f);
    }

    /// <summary>Whichever came first, and whichever goes first.</summary>
    [Theory]
    [InlineData(0, 1, 2)]
    [InlineData(2, 1, 0)]
    public void InASmallTrunkTheTiersOfACakeStandOnEachOther(int first, int second, int third)
    {
        using var test = new TestStage();
        SceneObject place = test.Add("trunk"), seat = test.Add("seat");
        seat.Transform.Position = new Vector3(0, 0.2f, 1);
        CarTrunk trunk = place.Add(new CarTrunk { room = place.Add(new BoxCollider { Size = new Vector3(0.95f, 0.3f, 0.5f), IsTrigger = true }), seats = [new CarSeat { seat = seat.Transform }] });
        TrunkItem[] tiers = [.. new[] { 0.64f, 0.5f, 0.34f }.Select(width =>
        {
            TrunkItem tier = Luggage(test, "tier");
            (tier.scaleInTrunk, tier.carriesAt) = (0.85f, width > 0.4f ? 0.15f : 0);
            tier.Object.Get<BoxCollider>()!.Size = new Vector3(width, 0.2f, width);
            return tier;
        })];
        test.Run(1);
        // Put has to return false each time: a seat is offered, but the tiers belong in the trunk.
        foreach (int tier in (int[])[first, second, third]) Assert.False(trunk.Put(tiers[tier].Object.Get<PlaceableProp>()!, Vector3.Zero));
        test.Run(60);
        // The floor is at -0.15. The widest tier carries at 0.15 * 0.85 = 0.1275, which puts the
        // second at -0.0225. On top of that the smallest would reach from 0.105 to 0.275, above
        // the lid at 0.15, so it stands on the floor beside them. The order of putting must not
        // change this.
        Assert.Equal([-0.15f, -0.0225f, -0.15f], tiers.Select(static tier => MathF.Round(tier.Transform.LocalPosition.Y, 4)));

        tiers[0].TakeFromTrunk();
        Assert.Equal(-0.15f, tiers[1].Transform.LocalPosition.Y, 0.001f);
    }

    /// <summary>
    /// The body is kinematic, so gravity does not move what the trunk has placed. The kind becomes
    /// the nameId, and CountItems is asked for the same word.
    /// </summary>
    static TrunkItem Luggage(TestStage test, string kind)
    {
        SceneObject made = test.Add(kind);
        made.Add<Body>().Motion = Motion.Kinematic;
        made.Add(new BoxCollider { Size = new Vector3(0.3f) });
        made.Add<PlaceableProp>();
        made.Add(new GenericHeldProp { nameId = kind });
        return made.Add(new TrunkItem { scaleInTrunk = 0.5f });
    }

    [Theory]
    [InlineData("won", "RaceEntered RaceWon")]
    [InlineData("lost", "RaceEntered QuestFailed")]
    [InlineData("refused", "")]
    [InlineData("broken", "")]
    [InlineData("nobody", "")]
    public void HoweverAQuestsRaceEndsOneCanDriveToItsStartAgain(string how, string told)
    {
        using var drive = new TestDrive();
        GameWorld world = GameWorld.GetOrMake();
        // Host plays the part that its word names; for "nobody" it is made but not hung on the
        // world until the second try.
        var host = new Host(how);
        world.raceHost = how == "nobody" ? null : host;
        QuestNode quest = new() { questId = "quest_race", activation = QActivationType.FromNpc, clusters = [new ObjectivesCluster { objectives = [new QuestObjective { objective = EObjective.WinRace, targetId = "another" }] }] };
        (world.Data.gpd, world.player) = (new GlobalPlayerData(), null);
        world.questSystem = new QuestSystem(world, new QuestsSaves(), new QuestsTree { nodes = [new QuestTreeNode { quest = quest, isStartNode = true }] });
        world.questSystem.Begin();
        world.questSystem.TakeQuestWithLogic(quest);
        List<What> heard = [];
        void Hear(Happening what) => heard.Add(what.What);
        world.happenings.Heard += Hear;
        try
        {
            QuestRaceLauncher start = drive.Stage.Scenes.Active.Add("race").Add(new QuestRaceLauncher { questId = quest.questId });
            start.JoinRace(drive.Car);
            start.JoinRace(drive.Car); // twice in the zone is once in the race
            // First place wins and any other loses. Where no race began, Ended is still null and
            // nothing is called, so these rows expect to hear nothing.
            host.Ended?.Invoke(how == "won" ? 1 : 2);
            Assert.Equal(told, string.Join(' ', heard));

            drive.Run(4);
            (int before, world.raceHost) = (host.Asked, host);
            start.JoinRace(drive.Car);
            // Just the growth is checked, since the first try asked the host in some rows and not
            // in others. One more question shows that the start is open again, even after an
            // exception.
            Assert.Equal(before + 1, host.Asked);
        }
        finally
        {
            // The world is reached through GameWorld and not owned by this test, so what was hung
            // on it comes off even when an assert fails.
            world.happenings.Heard -= Hear;
            world.raceHost = null;
            world.questSystem.Dispose();
            world.questSystem = null;
        }
    }

    [Fact]
    public void WhatStandsInTheYardForQuestsCostsNextToNothing()
    {
        using var test = new TestStage(GameContent.Shared);
        GameWorld.GetOrMake();
        // Frames run before both measurements, so that the work of starting up is not counted as
        // running cost.
        test.Run(20, 0.02f);
        double empty = Cost.Of(Live);
        test.Stage.Content.Template("world/places").Spawn();
        foreach (string thing in (string[])["sluice", "hangar"]) test.Stage.Content.Template($"world/things/{thing}").Spawn();
        test.Run(100, 0.02f);
        // The same frames are measured with and without the things, so the limit of 3 ms applies
        // to what they add and not to the speed of the machine's empty stage.
        double full = Cost.Of(Live, limit: empty + 3);
        Assert.True(full < empty + 3, $"{full} ms, {empty} without");
        Assert.Equal(0, Allocated.By(Live));

        // Some things have their turn only now and then.
        void Live() => test.Run(10, 0.02f);
    }

    sealed class Host(string how) : IRaceHost
    {
        public int Asked;
        public Action<int>? Ended;

        public bool TryStart(string race, Action<int> ended)
        {
            // Counted before anything can go wrong, so refused and broken tries are in the number
            // too.
            Asked++;
            if (how == "broken") throw new InvalidOperationException("no road");
            if (how == "refused") return false;
            // The callback is kept instead of called, which lets the test end the race when it
            // wants to.
            Ended = ended;
            return true;
        }

        public bool IsRacer(string race, string person) => false;
    }
}
