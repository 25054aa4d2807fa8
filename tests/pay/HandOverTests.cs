/*
 * Plays whole games through scripts of cheats, clicks and waits, then compares money, energy,
 * parts, things and settings in the world with what the player should have. PlayedGame runs the
 * script given to Do, while the tests read or change the same world directly between scripts.
 * Games opened one after another on the same folder stand for the next day, so the earlier one is
 * closed first. Where money or energy is compared exactly, StopTheHours holds the clock still, and
 * the Await helpers keep the game running until something slower has happened.
 */
using System.Diagnostics;
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Where a screen or a place gives or takes something, played in the real game: the rules behind it have their own tests.</summary>
[Collection(TheWorld.Name)]
public sealed class HandOverTests : IDisposable
{
    const string Player = "Kestrum.CoreData.GlobalPlayerData.json";

    /// <summary>
    /// xUnit makes a new object for each test case, so each has a folder of its own, while all
    /// games within one test share it.
    /// </summary>
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    /// <summary>
    /// World and Purse are looked up at each use, so they follow when a test opens another game. A
    /// value kept in a local does not.
    /// </summary>
    static GameWorld World => GameWorld.Self;
    static GlobalPlayerData Purse => World.Data.gpd;

    /// <summary>
    /// Runs after the test method, when its games are closed. The accounts lie beside the save
    /// folder, not in it, so they are deleted separately. A missing folder is skipped, as Delete
    /// would throw.
    /// </summary>
    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
        if (Directory.Exists(CloudSaveSystem.AccountsBeside(folder.Path))) Directory.Delete(CloudSaveSystem.AccountsBeside(folder.Path), recursive: true);
    }

    [Fact]
    public void ACustomersClockWaitsForWhoIsAskedAndHisSponsorFindsThePlayerAnywhere()
    {
        using var game = new PlayedGame(folder, "main_menu");
        // Comes before the amounts are noted, or energy gained over time could spoil the
        // comparisons.
        StopTheHours();
        (float money, int energy) = (Purse.moneyAmount, Purse.playerEnergyPoints);
        game.Do("""
            cheat "sponsor heard"
            click "Repair orders"
            wait 0.5
            click "Start"
            expect arrived
            wait 1
            """);
        Assert.Equal(energy - 1, Purse.playerEnergyPoints);
        RepairOrderController run = Stage.Current.Scenes.FindFirst<RepairOrderController>()!;

        run.AskToLeave();
        // Gives the question a moment to appear before the time is read. From then on the clock
        // must not move at all, which is why the two readings are compared for equality.
        game.Do("wait 0.1");
        float spent = run.clock.SecondsSpent;
        game.Do("wait 2");
        Assert.Equal(spent, run.clock.SecondsSpent);
        game.Do("""
            click "go on"
            wait 1
            """);
        // Of the second waited, more than half must have counted. The rest is left for closing the
        // question.
        Assert.True(run.clock.SecondsSpent > spent + 0.5f);

        while (!run.isOrderComplete) run.FinishStep();
        game.Do("""
            wait 8
            click "from sponsor"
            wait 1
            key confirm
            expect arrived
            wait 9
            """);
        // The sponsor doubles the 2700 earned. The energy is still one less than at the beginning:
        // finishing neither returns it nor takes more.
        Assert.Equal((money + 2 * 2700, energy - 1), (Purse.moneyAmount, Purse.playerEnergyPoints));
    }

    [Fact]
    public void ARaceTakesItsEnergyAtTheStartAndPaysAtTheFinish()
    {
        using var game = new PlayedGame(folder, "main_menu");
        game.Do("""
            cheat "finished car Clerk"
            cheat "experience 2000"
            cheat "sponsor heard"
            cheat "garage"
            wait 1
            """);
        // The amounts are noted only after the cheats, so anything these bring in is already part
        // of the start.
        StopTheHours();
        (float money, int energy, float forGoals) = (Purse.moneyAmount, Purse.playerEnergyPoints, PaidForGoals());
        game.Do("""
            cheat "start race 1 1"
            expect arrived
            expect racing
            """);
        // The energy is gone as soon as the race runs, before anything is won.
        Assert.Equal(energy - 1, Purse.playerEnergyPoints);
        game.Do("""
            cheat "win race"
            wait 11
            click "from sponsor"
            wait 1
            click "Continue"
            expect arrived
            wait 9
            """);
        CareerData career = World.ds.GetData<CareerData>()!;
        Assert.Equal((1, true), (career.chapters[0].levels[0].races[0].completedCount, Purse.playerExp > 2000));
        // The same race that the cheat started as 1 1, which is index 0 in each list here.
        RaceMeta race = World.careerDb.chapters[0].levels[0].raceMetas[0];
        float forWishes = race.challenges.Sum(static challenge => challenge.GetChallenge().GetReward().money);
        // The sponsor doubles only the race reward. Wishes count once, and so do goals claimed
        // since the start: if goals had paid 100 before and 250 now, 150 is added.
        Assert.Equal(money + 2 * race.moneyReward[0] + forWishes + PaidForGoals() - forGoals, Purse.moneyAmount);

        // At home, whenever he is there long enough.
        static float PaidForGoals() => World.challenges.All.Sum(static goal => World.challenges.StateOf(goal.Key) == EGoalState.Claimed ? goal.Value.reward.money : 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // he has paid to be left alone
    public void TheShopAtWorkShowsTheSponsorAndHasThreeOfThem(bool isSilent)
    {
        using var game = new PlayedGame(folder, "desert");
        World.shopService = null!; // its sponsors knew the last game
        // Set before the radio is used, so both cases go through the same clicks.
        World.Data.bonusData.allAdsDisabled = isSilent;
        game.Do("wait 1");
        float money = Purse.moneyAmount;
        game.Do("""
            press key digit3
            wait 0.5
            click "Town radio"
            click "Listen"
            wait 1
            """);
        SponsorCard? card = Stage.Current.Scenes.FindFirst<SponsorCard>();
        Assert.Equal(isSilent, card == null);
        // Without a card the value falls back to 0, so this only tests a card that is really
        // there.
        Assert.Equal(0, card?.card.Shift.X ?? 0);
        // Two more times make three in all. The 4 seconds let the one before come to its end, and
        // the \n splits the text into two commands.
        for (int i = 0; i < 2; i++) game.Do("wait 4\nclick \"Listen\"");
        // After the third there is nothing more to listen to, and the shop says so.
        game.Do("wait 4\nexpect text \"The radio plays music just now.\"");
        // Each of the three pays 150, also for the player who sees no card.
        Assert.Equal(money + 3 * 150, Purse.moneyAmount);
    }

    /// <summary>Whatever comes onto the lift meanwhile: nothing that a job has lying about is ever in two places, or comes back to where he took it.</summary>
    [Fact]
    public void WhoeverOnlyLooksAtPartsKeepsThoseOnHisCar()
    {
        using var game = new PlayedGame(folder, "main_menu");
        game.Do("""
            cheat "finished car Clerk"
            cheat "wear kit clerk_street_wheels"
            cheat "garage"
            expect arrived
            click "parts"
            wait 0.5
            click "wheels"
            wait 0.5
            click "clerk_pro_wheels"
            wait 1
            """);
        // Looking at a set puts it on the car, though nothing has been bought.
        Assert.Equal("clerk_pro_wheels_wheel_fl", Wheel());
        game.Do("key back\nwait 1");
        // Leaving the page must bring back the wheels he wore, not the ones he looked at last.
        Assert.Equal("clerk_street_wheels_wheel_fl", Wheel());

        // Reads the part that is at the place now, so it shows what the assembler holds and not
        // what a screen claims.
        static string Wheel() => World.mainCarView!.Assembler!.GetCurrentPart("wheel fl")!.ID;
    }

    [Fact]
    public void EachThingOfAJobStaysWhereItWasLeft()
    {
        // What can become of a thing. An empty string in the table below means that it is not
        // touched at all, and entry i of Left belongs to the i-th thing of its kind, sorted by
        // name.
        const string Given = "given", Loaded = "in the car", Lies = "lies elsewhere";
        (string Quest, string Kind, string Person, string[] Left)[] jobs =
        [
            ("quest_bell", "harbor_bell", "npc_pell", [Loaded]),
            ("quest_crates", "milk_crate", "npc_timm", ["", Given, Loaded, Lies, Loaded]),
            ("quest_cake", "cake_tier", "", ["", Lies, Loaded]),
            ("quest_umbrellas", "umbrella", "npc_lunt", [Lies, Given, Loaded]),
            ("quest_wreaths", "wreath", "npc_moll", ["", Loaded, Given, Loaded]),
            ("quest_lamps", "signal_lamp", "npc_pell", [Lies, "", Loaded]),
        ];
        // Moved on by 1 in Z before each use, so the things put here lie side by side: the first
        // at 479, the next at 480.
        Vector3 elsewhere = new(650, 3, 478);
        Dictionary<string, Vector3> places = [];
        // No using here, because the game is replaced halfway. The finally below closes whichever
        // is open at the end.
        var game = new PlayedGame(folder, "desert");
        try
        {
            game.Do("cheat \"finished car Clerk\"\nwait 1");
            foreach ((string quest, string kind, string person, string[] left) in jobs)
            {
                game.Do($"cheat \"start quest {quest}\"");
                // Sorted by name so that the same index finds the same thing again later, also in
                // another game.
                List<Entity> things = [.. World.props.Where(thing => thing.nameId == kind).OrderBy(static thing => thing.Object.Name)];
                for (int i = 0; i < left.Length; i++)
                {
                    (Entity thing, PlaceableProp prop, TrunkItem item) = (things[i], things[i].Object.Get<PlaceableProp>()!, things[i].Object.Get<TrunkItem>()!);
                    // A thing that is to lie elsewhere goes into the trunk first as well, so the
                    // counts also prove that taking it out was noticed.
                    if (left[i] is Loaded or Lies) World.mainCarView!.trunk!.PlaceItemToFreeSlot(default, item);
                    game.Do("wait 0.1");
                    if (left[i] == Lies)
                    {
                        // It has to leave the trunk and be let go as a moving body before it is
                        // warped, or it would not lie there on its own.
                        item.TakeFromTrunk();
                        prop.LetGo();
                        prop.SetDynamic();
                        prop.rb!.Warp(elsewhere += new Vector3(0, 0, 1), Quaternion.Identity);
                    }
                    if (left[i] != Given) continue;
                    NpcController waits = World.npcs.Find(one => one.nameId == person)!;
                    waits.TakeItem(prop);
                    // The test hands the thing over itself, so it also has to tell the happening,
                    // with the count after this gift.
                    World.happenings.Tell(What.Given, kind, waits.entityUID, waits.CountItems(kind));
                }
            }
            // Things that were dropped need time to come to rest. Only then are their places noted
            // for comparison.
            game.Do("wait 3");
            foreach ((_, string kind, _, _) in jobs)
                foreach (Entity thing in World.props.Where(thing => thing.nameId == kind)) places[thing.Object.Name] = thing.Transform.Position;
            // Each row is a journey and where the loaded things must be after it: in the car he
            // drives, away with a car he does not drive, or neither, once that car is sold. The
            // rows build on each other, so their order matters.
            foreach ((string goes, bool isInCar, bool isAway) in ((string, bool, bool)[])
            [
                ("wait 1", true, false),
                ("cheat \"garage\"", true, false),
                ("cheat \"finished car Turnip\"", false, true),
                ("", false, true),
                ("cheat \"car in pieces Nettle\"", false, true),
                ("cheat \"finished car Clerk\"", true, false),
                ("cheat \"old harbor\"", true, false),
                ("cheat \"finished car Turnip\"\ncheat \"sell car Clerk\"\ncheat \"yard\"", false, false),
            ])
            {
                // The empty journey is a new day: save, close the game and open another on the
                // same folder. Closing comes first, so that two games never use it at once.
                if (goes == "")
                {
                    World.ds.SaveAll();
                    game.Dispose();
                    game = new PlayedGame(folder, "desert");
                }
                else game.Do(goes);
                // Things can be compared only in the desert, so a journey that ends elsewhere is
                // followed by the way back.
                if (Stage.Current.Scenes.Active.Name != "desert") game.Do("expect arrived\nwait 1\ncheat \"yard\"");
                game.Do("expect arrived\nwait 3");
                foreach ((string quest, string kind, _, string[] left) in jobs)
                {
                    QuestSave save = World.questSystem!.GetQuestSave(quest)!;
                    int loaded = left.Count(static one => one == Loaded);
                    // The journey and the kind stand on both sides only so that a failure names
                    // them. For the crates, two of which are loaded, the pair is 2 and 0 with the
                    // Clerk, 0 and 2 with another car, and 0 and 0 after the sale.
                    Assert.Equal((goes, kind, isInCar ? loaded : 0, isAway ? loaded : 0), (goes, kind, save.inTrunk, save.inOtherCars.Values.Sum()));
                    // Fetched anew after each journey, since the scene may have been loaded again,
                    // and without things that are no longer alive.
                    List<Entity> things = [.. World.props.Where(thing => thing.IsAlive() && thing.nameId == kind).OrderBy(static thing => thing.Object.Name)];
                    for (int i = 0; i < left.Length; i++)
                    {
                        Entity thing = things[i];
                        // The first match counts: held by a person, in the trunk, not in the
                        // scene, within 1 of the noted place, or anywhere else. A thing at its old
                        // place gets the word from the table, which covers both untouched and
                        // lying elsewhere.
                        string now = thing.Object.Parent?.Get<NpcController>() != null ? Given : thing.Object.Get<TrunkItem>()!.isInTrunk ? Loaded : !thing.Object.ActiveInTree ? "away" : Vector3.Distance(thing.Transform.Position, places[thing.Object.Name]) < 1 ? left[i] : "somewhere";
                        // Only loaded things depend on the car. A loaded crate is wanted in the
                        // car with the Clerk, away with the Turnip, and somewhere in the world
                        // once the Clerk is sold.
                        string wanted = left[i] != Loaded || isInCar ? left[i] : isAway ? "away" : "somewhere";
                        Assert.Equal((goes, thing.Object.Name, wanted), (goes, thing.Object.Name, now));
                    }
                }
            }
        }
        finally
        {
            game.Dispose();
        }
    }

    /// <summary>Or the view behind his car, which makes room for all that is in it, would begin high in the air.</summary>
    [Fact]
    public void WhatHeHasLoadedIsInTheCarFromTheFirstMoment()
    {
        // The block closes the first game before the next one opens the same folder.
        using (var game = new PlayedGame(folder, "desert"))
        {
            game.Do("cheat \"finished car Clerk\"\nwait 1\ncheat \"start quest quest_crates\"");
            World.mainCarView!.trunk!.PlaceItemToFreeSlot(default, World.props.Find(static thing => thing.nameId == "milk_crate")!.Object.Get<TrunkItem>()!);
            game.Do("wait 1");
            World.ds.SaveAll();
        }
        using var nextDay = new PlayedGame(folder, "desert");
        // Looks at each short step from the very start, because a thing that arrives late would
        // look right after a longer wait.
        for (int frame = 0; frame < 60; frame++)
        {
            // The car or its trunk may not be there yet in the first steps, which are then
            // skipped. A thing counts from the moment it says it is in the trunk, and must then be
            // within 2 of the trunk's middle.
            if (World.mainCarView?.trunk is { } trunk)
                foreach (SceneObject thing in trunk.Object.Children)
                    if (thing.Get<TrunkItem>() is { isInTrunk: true }) Assert.InRange(thing.Transform.LocalPosition.Length(), 0, 2);
            nextDay.Do("wait 0.01");
        }
        // Proves that the crate came back at all, as the loop above would also pass with an empty
        // trunk.
        Assert.Equal(1, World.mainCarView!.trunk!.CountItems("milk_crate"));
    }

    [Fact]
    public void ABoatThatIsLeftHalfwayIsThereOnTheNextDay()
    {
        Vector3 left;
        using (var game = new PlayedGame(folder, "desert"))
        {
            game.Do("""
                cheat "start quest quest_boat"
                wait 0.5
                """);
            Transform boat = World.trailers[0].Transform;
            // Lifted by 0.5 so that it does not start in the ground.
            World.trailers[0].rigid.Warp(boat.Position + new Vector3(40, 0.5f, 0), boat.Rotation);
            game.Do("wait 3");
            // Read after the boat has settled, as it may roll or sink from where it was put. It is
            // this place that gets saved.
            left = boat.Position;
            World.ds.SaveAll();
        }
        using var nextDay = new PlayedGame(folder, "desert");
        nextDay.Do("wait 2");
        Assert.InRange(Vector3.Distance(left, World.trailers[0].Transform.Position), 0, 2);
    }

    /// <summary>It went wrong with all tiers in the trunk: the next ones stand on their table again.</summary>
    [Fact]
    public void WhoeverHasDroppedTheCakeFetchesANewOne()
    {
        using var game = new PlayedGame(folder, "desert");
        game.Do("""
            cheat "finished car Clerk"
            wait 1
            """);
        QuestSystem quests = World.questSystem!;
        QuestNode cake = quests.GetQuestConfig("quest_cake")!;
        // The second try shows that a failed quest can be taken again with its things back in
        // place.
        for (int tries = 0; tries < 2; tries++)
        {
            // Makes the quest free to be taken, whatever state the last try left it in.
            quests.GetQuestSave("quest_cake")!.status = EQuestStatus.PossibleToStart;
            Assert.True(quests.TakeQuestWithLogic(cake));
            quests.TrackQuest(cake);
            game.Do("wait 1");
            // The guide must lead to the cake, not to the car where the last tiers were. With no
            // target at all the value is null, which fails too.
            Assert.StartsWith("cake", quests.pathTargetPoint1?.Object.Name);
            // ToList takes a copy first, so that loading a tier cannot disturb the list being
            // walked.
            foreach (GenericHeldProp tier in World.props.OfType<GenericHeldProp>().Where(static prop => prop.nameId == "cake_tier").ToList())
                World.mainCarView!.trunk!.PlaceItemToFreeSlot(World.mainCarView.trunk.Transform.Position, tier.Object.Get<TrunkItem>()!);
            game.Do("wait 1");
            quests.FailQuest("quest_cake");
            game.Do("wait 1");
        }
    }

    /// <summary>Half a price needs its shop: who has left it finds it halved later, and hears no second card.</summary>
    [Fact]
    public void ASponsorKeepsHisPromiseWhenThePlayerComesBack()
    {
        using var game = new PlayedGame(folder, "main_menu");
        game.Do("""
            cheat "finished car Clerk"
            cheat "sponsor heard"
            cheat "garage"
            wait 1
            click "Parts"
            wait 1
            """);
        StopTheHours();
        // Too little for 700 but enough for 350, so the offer to listen has a reason. It is set
        // again on the second visit, so that both begin with the same amount.
        Purse.moneyAmount = 500;
        // He leaves half a second after the card begins, and it plays out while the shop is
        // closed.
        game.Do("""
            click "clerk_street_spoiler"
            wait 0.5
            expect text "Buy for 700"
            click "listen"
            wait 0.5
            key back
            wait 8
            """);
        // The half price could not be given without its shop, so exactly one promise is kept.
        Assert.Equal(1, World.ds.GetOrLoad<SponsorPromises>().waiting.Values.Sum());

        game.Do("""
            click "Parts"
            wait 1
            """);
        Purse.moneyAmount = 500;
        // Half a second after the click the price is already halved from 700 to 350, too soon for
        // another card to have played.
        game.Do("""
            click "clerk_street_spoiler"
            wait 0.5
            click "listen"
            wait 0.5
            expect text "Buy for 350"
            """);
        // A promise is used up once it is kept, or the next thing would be halved too.
        Assert.Empty(World.ds.GetOrLoad<SponsorPromises>().waiting);
    }

    [Fact]
    public void WhatIsDoneInOnePlaceIsSavedThereAndInTheAccount()
    {
        using var game = new PlayedGame(folder);
        // Shortens the wait for the save that follows a deed.
        Stage.Current.Scenes.FindFirst<SavesSystem>()!.secondsAfterDeed = 0.5f;
        World.ds.SaveAll();
        Purse.moneyAmount = 7654;
        // Nothing here asks for a save after the money has changed, so the file must follow by
        // itself.
        Await(game, () => folder.Read(Player)!.Contains("7654", StringComparison.Ordinal));

        CloudSaveSystem account = World.cloudSaveSystem;
        // A null result means that signing up brought no trouble.
        Assert.Null(Await(game, account.TrySignUpEmail("ann@example.org", "four horses", default)));
        Assert.Null(Await(game, account.LoadSavesForCurrentUser(other: false, default)).Trouble);
        Purse.moneyAmount = 8765;
        World.sceneService.SaveGame();
        // An earlier save may still be on its way.
        Await(game, () => Await(game, account.LoadSavesForCurrentUser(other: false, default)).Found?.GetGPD()!.moneyAmount == 8765);
    }

    /// <summary>Each switch says what it does: what is on for the player is on in the game, now and tomorrow.</summary>
    [Fact]
    public void SettingsDoWhatTheySay()
    {
        (string Switch, Func<SettingsUI, Toggle?> Find, Func<bool> IsSo)[] switches =
        [
            ("ahead is down", settings => settings.invertLook, () => ControlSaves.Of(World.ds).invertsLook && Stage.Current.Input.InvertsLook),
            ("gears by hand", settings => settings.enableGearboxControlsToggle, () => Purse.GearboxEnabled()),
            ("outlines", settings => settings.doOutlineToggle, () => !Purse.disableOutlines),
            ("names", settings => settings.doShowTargetName, () => !Purse.disableLookAtName),
            ("helps to aim", settings => settings.assemblingAutoAimToggle, () => !Purse.assemblingAutoAimDisabled),
            ("lights", settings => settings.realtimeLightsToggle, () => Purse.isRealtimeLight),
            ("effects", settings => settings.postProcessToggle, () => Purse.postProcessEnabled),
        ];
        // Kept outside the block, because it has to outlive the first game.
        bool[] chosen;
        using (var game = new PlayedGame(folder))
        {
            SettingsUI settings = Open(game);
            foreach (var one in switches)
                for (int i = 0; i < 2; i++)
                {
                    Flip(one.Find(settings)!);
                    Assert.True(one.Find(settings)!.IsOn == one.IsSo(), one.Switch);
                }
            // One more flip leaves each switch different from how it began, so settings that were
            // not saved cannot pass by falling back to their defaults.
            foreach (var one in switches) Flip(one.Find(settings)!);
            chosen = [.. switches.Select(one => one.Find(settings)!.IsOn)];
        }
        using (var next = new PlayedGame(folder))
        {
            SettingsUI settings = Open(next);
            // First what the game does, then what the switches show: either could be right without
            // the other.
            Assert.Equal(chosen, switches.Select(one => one.IsSo()));
            Assert.Equal(chosen, switches.Select(one => one.Find(settings)!.IsOn));
        }

        static void Flip(Toggle toggle)
        {
            // It may be on another page.
            for (SceneObject? at = toggle.Object; at != null; at = at.Parent) at.Active = true;
            toggle.IsOn = !toggle.IsOn;
        }

        // Each game has its own settings page, so it is looked up again after every start.
        static SettingsUI Open(PlayedGame game)
        {
            game.Do("""
                wait 0.1
                key back
                wait 0.5
                """);
            return Stage.Current.Scenes.FindFirst<SettingsUI>()!;
        }
    }

    /// <summary>They bring energy, also while a slow computer loads.</summary>
    static void StopTheHours()
    {
        DateTime now = DateTime.Now;
        // The lambda returns the one moment read above, so the hour never moves on, however long
        // the test takes.
        Stage.Current.Clock.ReadLocalTime = () => now;
        Purse.lastTimeEnergyAdded = DateTimeData.FromNow();
    }

    /// <summary>
    /// Plays on while the task runs, in case it needs the game to move before it can end. Result is
    /// read only afterwards, so it does not block, and it throws if the task has failed.
    /// </summary>
    static T Await<T>(PlayedGame game, Task<T> task)
    {
        Await(game, () => task.IsCompleted);
        return task.Result;
    }

    static void Await(PlayedGame game, Func<bool> isSo)
    {
        // The condition is tested before the first step, so something already true costs no time.
        // Patience is 60 seconds of real time, not game time, and the short sleep leaves room for
        // work in the background.
        for (var patience = Stopwatch.StartNew(); !isSo(); Thread.Sleep(5))
        {
            Assert.True(patience.Elapsed.TotalSeconds < 60, "it never happened");
            game.Do("wait 0.05");
        }
    }
}
