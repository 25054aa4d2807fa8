/*
 * Plays the game unattended through demo verbs: jobs, repair orders, races, buying and building
 * cars, with Diary lines for what was done. The counting verbs run through While, which asks the
 * saved progress before each round, so that a repeated verb goes on from what the save holds. The
 * work is made of nested iterators handed to Wait.For, and orders and races set off through Start,
 * which waits for energy when a popup stops him. Race serves both NextRace, which wants a new win,
 * and Earn, which repeats an old one for the money that Buy lacks.
 */
namespace Kestrum;

/// <summary>
/// Somebody who plays on his own, from evening to evening: he works, races and drives for people until so much is done, and
/// everything he has he has earned.
/// </summary>
[DemoVerbs]
static class EveningVerbs
{
    /// <summary>
    /// Evening is the patience of the long verbs and also the limit for two waits inside them, the
    /// arrival in Arrive and the energy in GetEnergy.
    /// </summary>
    const float Evening = 20000, Moment = 0.4f, UntilPaid = 4;
    /// <summary>
    /// TriesForEach bounds the races in NextRace, the clicks in Start and the fruitless rounds in a
    /// row in Build.
    /// </summary>
    const int TriesForEach = 8, TriesInOneCar = 2;

    /// <summary>
    /// NUMBER is a total to reach and not an amount to add: with 5 races won, "win races up to 7"
    /// asks for two more, and a total already reached ends after the wait in While.
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("chapter TEXT", step => BeginChapter(step.Text)) { Patience = Evening },
        DemoVerb.Do("tell the diary", _ => Diary.Tell()),
        new("go home", _ => DemoHome.Come()),
        new("take what waits", _ => TakeWhatWaits()) { Patience = Evening },
        new("help people up to NUMBER times", step => While(() => JobsDone < step.Number, Job)) { Patience = Evening },
        new("do orders up to NUMBER", step => While(() => GameWorld.Self.repairOrdersData.completedOrderIndices.Count < step.Number, Order)) { Patience = Evening },
        new("win races up to NUMBER", step => While(() => RacesWon < step.Number, NextRace)) { Patience = Evening },
        new("buy the WORD", step => While(() => CarOffers.StateOf(World, CarOf(step.Text)) != ECarOffer.Yours, () => Buy(CarOf(step.Text)))) { Patience = Evening },
        new("build the WORD", step => Build(CarOf(step.Text))) { Patience = Evening },
        new("take the WORD", step => Take(CarOf(step.Text))),
    ];

    static GameWorld World => GameWorld.Self;
    static GlobalPlayerData Player => World.Data.gpd;
    static double Now => DemoClock.Seconds;

    /// <summary>
    /// A quest counts once however often it was completed, so a job done again does not raise this
    /// number.
    /// </summary>
    static int JobsDone => World.ds.GetOrLoad<QuestsSaves>().questSaveMap.Values.Count(static quest => quest.hasBeenEverCompleted);

    static int RacesWon
    {
        get
        {
            (int won, int all) = (0, 0);
            // The method reports through its two ref arguments; the second is needed for the call
            // and then dropped.
            World.ds.GetData<CareerData>()!.GetRacesCompleted(ref won, ref all);
            return won;
        }
    }

    /// <summary>
    /// The word must be spelled like the enum member, upper and lower case included, or the step
    /// fails with this message.
    /// </summary>
    static ECarID CarOf(string name) => Enum.TryParse(name, out ECarID car) ? car : throw new DemoFailure($"there is no car called '{name}'");

    static IEnumerator<Wait> BeginChapter(string title)
    {
        // The diary takes its path and the player's money from the game world, so its first line
        // has to wait until the game is there.
        yield return Wait.For(Arrive());
        Diary.Begin(title);
    }

    static IEnumerator<Wait> Arrive() => DemoHome.Until(static () => Game.HasArrived, "the game never began", Evening);

    /// <summary>Done again, it goes on where it was.</summary>
    static IEnumerator<Wait> While(Func<bool> isWanted, Func<IEnumerator<Wait>> work)
    {
        // The conditions read the save, so the first of them is asked after the arrival. Each is
        // asked again after a round, which lets a round end without success, as Buy does when it
        // has just earned something.
        yield return Wait.For(Arrive());
        while (isWanted()) yield return Wait.For(work());
    }

    static IEnumerator<Wait> Job()
    {
        yield return Wait.For(GetReady());
        double begun = Now;
        // Copied into a set before the job, because DoneJobs is lazy and would otherwise be read
        // after it. With {a} before and {a, b} afterwards the diary names b; a job done for the
        // second time leaves the name empty.
        HashSet<string> before = [.. DoneJobs()];
        yield return Wait.For(QuestVerbs.DoJob());
        Diary.Write("job", string.Join(", ", DoneJobs().Except(before)), Now - begun);

        static IEnumerable<string> DoneJobs() => World.questSystem!.All.Select(static quest => quest.questId).Where(static id => World.questSystem!.GetQuestSave(id)!.hasBeenEverCompleted);
    }

    /// <summary>In the workshop, with what the car still wants before it drives.</summary>
    static IEnumerator<Wait> GetReady()
    {
        // In town there is no workshop to pass through, and the job can begin where he stands.
        if (DemoHome.IsInTown) yield break;
        yield return Wait.For(DemoHome.GoToWork());
        yield return Wait.For(GuideVerbs.Follow(1));
        if (QuestVerbs.IsDriving) yield return Wait.For(QuestVerbs.GetOut()); // Benno has taken the dents out
    }

    static IEnumerator<Wait> Order()
    {
        double begun = Now;
        // An order that is already open is carried on; the map is opened just when there is none.
        if (DemoHome.Find<RepairOrderController>() == null)
        {
            yield return Wait.For(DemoHome.Open(nameof(StateOrderSelect)));
            RepairOrdersSelectUI map = DemoHome.Find<RepairOrdersSelectUI>()!;
            // With a pad the bay itself is pressed; on the way to the button one would choose others.
            yield return Wait.For(Start(InterfaceVerbs.HasPad ? map.Object.FindBelow($"order {map.ChosenIndex + 1}")! : map.details.btnStart.Object));
        }
        // Looked up after Start has waited for the new scene, since the controller did not exist
        // before it.
        RepairOrderController order = DemoHome.Find<RepairOrderController>()!;
        while (!order.isOrderComplete) yield return Wait.For(WorkOn(order.work));
        // Taken before the page with the result, so it holds the work alone, while begun also
        // covers the map, the way there and the pay.
        double seconds = order.clock.SecondsSpent;
        yield return Wait.For(DemoHome.Until(static () => DemoHome.Find<OrderResultUI>() != null, "nobody pays for the work"));
        yield return Wait.RealSeconds(UntilPaid);
        yield return Wait.For(DemoHome.Travel(PlayerVerbs.Press(Key.Enter)));
        // Written after the journey home, so that what was paid on the way falls into this line:
        // the diary books the change in money since its last one.
        Diary.Write("order", $"{order.work.Order.id} in {seconds / 60:0.0}: {order.clock.Rank}", Now - begun);
    }

    /// <summary>What the marker says, with the tool in his hand.</summary>
    static IEnumerator<Wait> WorkOn(OrderWork work)
    {
        // The marker is read after this step, because its hint then tells whether the tool in his
        // hand needs a colour or a surface to work on.
        yield return Wait.For(GuideVerbs.Follow(1));
        AssemblingHelpMarker marker = World.assemblingScene!.nextMarker!;
        if (marker.hint == EStepHint.Color) yield return Wait.For(PaintingVerbs.ChooseColor(work.CurrentStep.targetColor));
        else if (marker.hint == EStepHint.Work && work.Targets.Find(place => !work.IsDone(place)) is { } place) yield return Wait.For(PaintingVerbs.WorkOff(work.CanvasOf(place)!, float.PositiveInfinity));
        // Gives the game time to move the marker before Order asks again, also when the hint
        // wanted neither colour nor work.
        yield return Wait.RealSeconds(Moment);
    }

    static IEnumerator<Wait> NextRace()
    {
        // Success shows as a higher count of wins, since Race does not hand its result back.
        int won = RacesWon;
        for (int i = 0; i < TriesForEach && RacesWon == won; i++)
        {
            // Tries 0 and 1 are driven in the present car; before tries 2, 4 and 6 he changes, so
            // eight tries see up to four cars.
            if (i >= TriesInOneCar && i % TriesInOneCar == 0) yield return Wait.For(Take(AnotherCar()));
            yield return Wait.For(Race(null));
        }
        if (RacesWon == won) throw new DemoFailure($"this race cannot be won with the {Player.carId}");
    }

    /// <summary>Nobody loses for ever in the same one.</summary>
    static ECarID AnotherCar()
    {
        // A car qualifies when it is his and its claimed100 is set; the order is that of the save.
        List<ECarID> built = [.. World.ds.GetData<PlayerCarsData>()!.cars.Where(static car => car.Value.claimed100 && CarOffers.StateOf(World, car.Key) == ECarOffer.Yours).Select(static car => car.Key)];
        // Goes round the list: after the last of three, (2 + 1) % 3 leads to the first. A present
        // car that is not in the list has index -1 and leads to the first as well. At least one
        // car must qualify.
        return built[(built.IndexOf(Player.carId) + 1) % built.Count];
    }

    /// <summary>The one that the map proposes, or one that he has won before.</summary>
    static IEnumerator<Wait> Race((int Level, int Race)? known)
    {
        double begun = Now;
        yield return Wait.For(DemoHome.Open(nameof(StateCareerMenu)));
        CareerUI map = DemoHome.Find<CareerUI>()!;
        CareerData career = World.ds.GetData<CareerData>()!;
        // Sets the level and race indexes of the career, which are read right below; a race that
        // is given leaves them alone.
        if (known == null) career.ChooseNext();
        (int Level, int Race) wanted = known ?? (career.levelIndex, career.raceIndex);
        // The names on the map count from one and the indexes from zero, so level 0 is found as
        // "level 1".
        yield return Wait.For(InterfaceVerbs.Click(map.Object.FindBelow($"level {wanted.Level + 1}")!));
        yield return Wait.RealSeconds(Moment);
        // Whatever opened over the map with the level is put away before the race below it is
        // clicked.
        yield return Wait.For(DemoHome.PutAway());
        yield return Wait.For(InterfaceVerbs.Click(map.Object.FindBelow($"race {wanted.Race + 1}")!));
        yield return Wait.For(Start(map.levelPanel.playBtn.Object));
        (int level, int number) = (World.race?.careerData!.levelIndex ?? 0, World.race?.careerData!.raceIndex ?? 0);
        // Start is content with any other scene, so it is checked here that the new one holds a
        // race.
        if (World.race == null) throw new DemoFailure($"he wanted to race and is in '{Stage.Current.Scenes.Active.Name}'");
        yield return Wait.For(DemoHome.Until(static () => World.race is { IsRunning: true }, "the race never begins", 60));
        yield return Wait.For(RaceVerbs.ToTheFinish());
        yield return Wait.For(DemoHome.Until(static () => World.race is { result: not null }, "nobody says how the race ended"));
        // Race and result are kept in locals, because the diary line is written after the journey
        // home.
        RaceDataContainer race = World.race!;
        RaceResult result = race.result!;
        // A won career puts a dialogue before the page with the result, and it has to be put away
        // first.
        if (result.HasWonCareer)
        {
            yield return Wait.For(DemoHome.Until(static () => DemoHome.Find<CareerDialogueUI>() != null, "the town has nothing to say"));
            yield return Wait.For(DemoHome.PutAway());
        }
        yield return Wait.For(DemoHome.Until(static () => DemoHome.Find<RaceFinishUI>() != null, "the page with the result never comes"));
        yield return Wait.RealSeconds(UntilPaid);
        yield return Wait.For(DemoHome.Travel(InterfaceVerbs.Click(DemoHome.Find<RaceFinishUI>()!.WayHome.Object)));
        Diary.Write("race", $"{level + 1}.{number + 1} {race.raceMeta.raceType} in {result.Time / 60:0.0}: place {result.Place}", Now - begun);
    }

    /// <summary>Who is too tired listens to a sponsor, or waits.</summary>
    static IEnumerator<Wait> Start(SceneObject button)
    {
        // The scene's name is what tells later whether the button led anywhere, so it is taken
        // before the first click.
        string before = Stage.Current.Scenes.Active.Name;
        for (int i = 0; i < TriesForEach && !IsAway(); i++)
        {
            yield return Wait.For(InterfaceVerbs.Click(button));
            // A click ends in one of two ways, a change of scene or the popup about energy. The
            // popup is waited out, and then the same button is clicked again.
            yield return Wait.For(DemoHome.Until(() => IsAway() || DemoHome.Find<EnergyPopup>() != null, $"'{button.Path}' leads nowhere"));
            if (!IsAway()) yield return Wait.For(GetEnergy(DemoHome.Find<EnergyPopup>()!.Object.Get<PopupWidget>()!));
        }
        // IsAway is true as soon as loading begins, hence the second condition. When the tries ran
        // out without leaving, this wait is what reports it.
        yield return Wait.For(DemoHome.Until(() => IsAway() && Game.HasArrived, $"he never got away from '{before}'", 1200));

        bool IsAway() => WorldState.IsSceneLoading || Stage.Current.Scenes.Active.Name != before;
    }

    static IEnumerator<Wait> GetEnergy(PopupWidget popup)
    {
        double begun = Now;
        // Nothing is pressed here: he waits until the popup goes away by itself.
        yield return Wait.For(DemoHome.Until(() => !popup.Object.Active, "the energy never comes back", Evening));
        // The order or race that he was starting counts these minutes again as its own, because
        // its clock was already running. The diary's column of time since the last line does not
        // count them twice.
        Diary.Write("energy", "waited", Now - begun);
        yield return Wait.RealSeconds(Moment);
    }

    /// <summary>Gifts at the door, and what he has reached, which the garage pays by itself.</summary>
    static IEnumerator<Wait> TakeWhatWaits()
    {
        yield return Wait.For(DemoHome.Come());
        // A negative number means that no gift waits, and the page is not opened.
        if (World.dailyRewards.NextWaiting >= 0)
        {
            yield return Wait.For(DemoHome.Open(nameof(StateDailyRewardsMenu)));
            // The page is looked up anew for each gift, and the loop ends when it is gone or its
            // button is hidden.
            while (DemoHome.Find<DailyRewardsUI>() is { take.Object.ActiveInTree: true } gifts)
            {
                yield return Wait.For(InterfaceVerbs.Click(gifts.take.Object));
                yield return Wait.RealSeconds(Moment);
            }
            yield return Wait.For(DemoHome.Come());
        }
        // Written even when there was no gift: it closes the account here, so that the next line
        // shows just what the goals brought.
        Diary.Write("gifts", "", 0);
        yield return Wait.For(DemoHome.Until(static () => World.challenges.CountWaiting() == 0, "goals are never paid"));
        Diary.Write("goals", "", 0);
    }

    /// <summary>In the showroom, where he finds them all.</summary>
    static IEnumerator<Wait> ChooseCar(ECarID car)
    {
        yield return Wait.For(DemoHome.Open(nameof(StateGarageCars)));
        yield return Wait.For(DemoHome.Until(static () => DemoHome.Find<GarageCarsMenu>() != null, "the cars never come"));
        // The entries in the showroom bear the names of the enum members.
        yield return Wait.For(InterfaceVerbs.Click(DemoHome.Find<GarageCarsMenu>()!.Object.FindBelow($"{car}")!));
        yield return Wait.RealSeconds(Moment);
    }

    static IEnumerator<Wait> Take(ECarID car)
    {
        yield return Wait.For(ChooseCar(car));
        // The car he already has is not taken again, but the showroom stays open, and Build relies
        // on that for its button.
        if (Player.carId != car) yield return Wait.For(InterfaceVerbs.Click(DemoHome.Find<GarageCarsMenu>()!.takeBtn.Object));
        yield return Wait.RealSeconds(Moment);
    }

    /// <summary>Or earns for it first.</summary>
    static IEnumerator<Wait> Buy(ECarID car)
    {
        CouponType coupon = BestCoupon(car);
        // One round either earns or buys. With 20,000 for a car of 50,000 he earns once and
        // returns, and While calls again until the car is his.
        if (World.purse.Money < CarOffers.PriceOf(World, car, coupon))
        {
            yield return Wait.For(Earn());
            yield break;
        }
        yield return Wait.For(ChooseCar(car));
        GarageCarsMenu showroom = DemoHome.Find<GarageCarsMenu>()!;
        // The coupon is chosen before the purchase, since the price checked above counts on it.
        if (coupon != CouponType.None) yield return Wait.For(InterfaceVerbs.Click(showroom.Object.FindBelow(coupon == CouponType.CarDiscountMajor ? "half off" : "quarter off")!));
        yield return Wait.For(InterfaceVerbs.Hold(showroom.purchaseBtn.Object, 1));
        yield return Wait.RealSeconds(Moment);
        // The price shows in this line as the loss of money since the line before.
        Diary.Write("bought", $"{car}", 0);
    }

    /// <summary>Kept for the cars that are worth it.</summary>
    static CouponType BestCoupon(ECarID car)
    {
        // Measured against the full price: at 99,999 no coupon is used, at 100,000 one is looked
        // for.
        const float Dear = 100_000;
        // The largest discount that he still has wins. Without one the enum's zero value comes
        // back, which has to be None for Buy to leave the coupons alone.
        return World.carsDb.meta[car].purchaseCost < Dear ? CouponType.None
            : CarOffers.Coupons.OrderByDescending(CarOffers.Discount).FirstOrDefault(static coupon => Player.GetCouponsAllSaves().GetOrMakeCouponTypeSave(coupon).count > 0);
    }

    /// <summary>Whatever somebody would pay him for again.</summary>
    static IEnumerator<Wait> Earn()
    {
        // While the quests are looping a job can be repeated for money; otherwise a race that he
        // has won is driven again.
        if (World.ds.GetOrLoad<QuestsSaves>().looping) return Job();
        CareerData career = World.ds.GetData<CareerData>()!;
        // Picks by the first entry of the money rewards. At least one race must have been won, as
        // MaxBy has nothing to return from an empty list.
        return Race(Won().MaxBy(race => World.careerDb.chapters[0].levels[race.Level].raceMetas[race.Race].moneyReward[0]));

        // The indexes come from the save and are used on careerDb too, so both must list levels
        // and races in the same order.
        IEnumerable<(int Level, int Race)> Won() =>
            from level in career.chapters[0].levels.Index() from race in level.Item.races.Index() where race.Item.IsCompleted select (level.Index, race.Index);
    }

    /// <summary>From the first part to the first time that it drives out of the door.</summary>
    static IEnumerator<Wait> Build(ECarID car)
    {
        yield return Wait.For(Arrive());
        // Skipped when he is in town with this very car, so a verb that is repeated goes on with
        // the work begun.
        if (!DemoHome.IsInTown || Player.carId != car)
        {
            yield return Wait.For(Take(car));
            yield return Wait.For(DemoHome.Travel(InterfaceVerbs.Click(DemoHome.Find<GarageCarsMenu>()!.playBtn.Object)));
        }
        double begun = Now;
        // Counts rounds in a row in which the marker stood still; a single step forward sets it
        // back to zero, so a long build is not cut off.
        for (int idle = 0; idle < TriesForEach && !QuestVerbs.IsDriving;)
        {
            yield return Wait.For(DemoHome.PutAway());
            yield return Wait.For(DemoHome.Until(static () => World.assemblingScene?.nextMarker != null, "nobody leads him through the workshop"));
            // Read before the step: a changed version afterwards is the sign that something was
            // done.
            int version = World.assemblingScene!.nextMarker!.Version;
            yield return Wait.For(GuideVerbs.Follow(1));
            if (World.assemblingScene.nextMarker.Version != version) idle = 0;
            else if (World.mainCarView is { Assembler: { IsCarAssembled: true, CanDrive: true } }) break;
            else idle++;
        }
        // The loop can end by driving, by a finished car or by eight idle rounds, and this check
        // lets just a finished car through.
        if (World.mainCarView is not { Assembler: { IsCarAssembled: true, CanDrive: true } assembler }) throw new DemoFailure($"the {car} is not done, and nobody says what is missing");
        Diary.Write("built", $"{car}", Now - begun);

        // Started anew, so that building and driving are timed apart.
        begun = Now;
        yield return Wait.For(QuestVerbs.GetIn());
        yield return Wait.For(QuestVerbs.Trip().Drive(new Vector3(760, 0, 478), 12, static () => false));
        // This second point lies next to the door that QuestVerbs knows, so the first trip ends at
        // home.
        yield return Wait.For(QuestVerbs.Trip().Drive(new Vector3(620, 0, 426), 3, static () => false));
        yield return Wait.For(QuestVerbs.GetOut());
        yield return Wait.Seconds(UntilPaid);
        yield return Wait.For(DemoHome.PutAway());
        Diary.Write("driven", $"{car}", Now - begun);
    }
}
