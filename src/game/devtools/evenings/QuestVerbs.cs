/*
 * Does the town's jobs by following the quest system's marker. DoJob and DoSteps hand DoUntil a
 * condition; it reads the tracked objective and the marker again in each round, and Obey turns
 * them into talking, carrying, driving, pulling or towing. The actions move him with GoTo, GetIn
 * and GetOut and then give a command for what he looks at. They seldom report failure themselves:
 * when one brings nothing, the marker stays, and DoUntil gives up after too many equal rounds.
 * Races go through Win instead.
 */
namespace Kestrum;

/// <summary>A stranger in town: he does what the corner of the screen says, and goes where the marker points.</summary>
[DemoVerbs]
static class QuestVerbs
{
    const int TriesForEach = 8;
    /// <summary>
    /// UntilTheyStand and UntilLoaded are plain waits; UntilNext, UntilNear, Talks, Races and
    /// Searches are limits on the stage's clock. OneFloor, OnFoot, Beside, Backed,
    /// RoomForTheNozzle, FromDoor and BesideSeat are lengths in the world.
    /// </summary>
    const float UntilTheyStand = 45, OneFloor = 1.8f, OnFoot = 80, Beside = 4, UntilNext = 4, UntilNear = 60, UntilLoaded = 0.5f, Talks = 40, Races = 60, Searches = 60, LongestJob = 1500, Backed = 5, RoomForTheNozzle = 3, FromDoor = 15, BesideSeat = 1.1f;

    /// <summary>
    /// The slipway has height 0 because GetIn compares it with car positions whose Y is set to 0;
    /// the door keeps its height, as FindParking measures the full distance to it.
    /// </summary>
    static readonly Vector3 slipway = new(620, 0, 456), door = new(620, 6, 427);

    /// <summary>
    /// Counts the talks over all jobs, so that Answer begins each one at another place in its
    /// pattern.
    /// </summary>
    static int talks;

    /// <summary>
    /// Where a TEXT names a job, it is compared with the translated title and not with the quest's
    /// id.
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("do the next job", _ => DoJob()) { Patience = LongestJob },
        new("do the next NUMBER steps", step => DoSteps((int)step.Number)) { Patience = LongestJob },
        DemoVerb.Expect("job TEXT", step => Quests.trackedQuest is { } quest && RLM.Translate(quest.questId) == step.Text),
        DemoVerb.Expect("all jobs done NUMBER times", step => Quests.All.All(quest => Quests.GetQuestSave(quest.questId)!.timesCompleted >= step.Number)),
        DemoVerb.Expect("job done TEXT", step => Quests.All.Any(quest => RLM.Translate(quest.questId) == step.Text && Quests.GetQuestSave(quest.questId)!.hasBeenEverCompleted)),
    ];

    static QuestSystem Quests => GameWorld.Self.questSystem ?? throw new DemoFailure("nobody here has a job to give");
    static PlayerController Player => PlayerVerbs.Player;
    static Vector3 Here => Player.Transform.Position;
    static CarView Car => GameWorld.Self.mainCarView ?? throw new DemoFailure("he has no car");
    internal static bool IsDriving => Player.state.flags.IsInCar;
    /// <summary>
    /// A thing that no longer lives counts as empty hands, even while the state still refers to it.
    /// </summary>
    static Entity? Held => Player.state.entHeldMain is { } held && held.IsAlive() ? held : null;
    /// <summary>
    /// Adds up repetitions too, so DoJob also notices the end of a job that was done before.
    /// </summary>
    static int Finished => Quests.All.Sum(quest => Quests.GetQuestSave(quest.questId)!.timesCompleted);
    /// <summary>
    /// The pair changes with the job as well as with the step inside it, and is compared by value
    /// to see whether something moved on.
    /// </summary>
    static (QuestNode?, int?) Now => (Quests.trackedQuest, Quests.trackedQuestSave?.currentClusterId);

    /// <summary>From the first word to the money.</summary>
    internal static IEnumerator<Wait> DoJob()
    {
        // There is no yield here, so the number is read when DoJob is called and not when the
        // iterator first runs.
        int finished = Finished;
        return DoUntil(() => Finished > finished);
    }

    static IEnumerator<Wait> DoSteps(int steps)
    {
        for (int i = 0; i < steps; i++)
        {
            (QuestNode?, int?) before = Now;
            // Passing to another job counts as a step too, since Now holds both.
            yield return Wait.For(DoUntil(() => Now != before));
        }
    }

    internal static IEnumerator<Wait> DoUntil(Func<bool> isDone)
    {
        // A tool from the car's repair is still in his hand.
        if (Held is { } tool && tool.Object.Get<TrunkItem>() == null) yield return Wait.For(PlayerVerbs.DropIt());
        (string last, int tries) = ("", 0);
        // The condition is asked between rounds, so an action that has begun is carried to its
        // end.
        while (!isDone())
        {
            // Comes before the wait for a marker, so that a race which shows none is not taken for
            // a dead end. The first objective of the step decides.
            if (Quests is { trackedQuest: { } race, trackedQuestSave: { } save } && race.clusters[save.currentClusterId].objectives[0].objective == EObjective.WinRace)
            {
                yield return Wait.For(Win());
                continue;
            }
            // Between two steps the marker may be missing for a moment; after four seconds without
            // one the job counts as stuck.
            for (double latest = Stage.Current.Clock.Seconds + UntilNext; Quests.pathTargetPoint1 == null;)
            {
                if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure($"the screen leads nowhere: {Describe()}");
                yield return Wait.Frame;
            }
            // Job, step, target and the thing in his hand together tell one round from the next; a
            // change in any of them is progress.
            string now = $"{Describe()}, to '{Quests.pathTargetPoint1.Object.Name}' with {PlayerVerbs.Name(Held)}";
            // The first round with a new text has 0 tries, and the ninth equal one in a row
            // reaches 8 and fails, so the same thing is attempted eight times.
            tries = now == last ? tries + 1 : 0;
            last = now;
            if (tries == TriesForEach) throw new DemoFailure($"this leads nowhere: {now}; {PlayerVerbs.Describe(Player.state)}, at {Here:0}");
            Clog.Log($"[Job] {Stage.Current.Clock.Seconds:0}: {now}");
            // Without a tracked objective the marker is taken to lead to somebody to talk to.
            yield return Wait.For(Obey(Quests.trackedObjective?.objective ?? EObjective.TalkToNpc, Quests.pathTargetPoint1.Object));
            yield return Wait.Seconds(0.6f); // until the marker has moved on
        }
    }

    static IEnumerator<Wait> Win()
    {
        (QuestNode?, int?) before = Now;
        // Waits for the start itself, since the race may still be loading or counting down when
        // the objective appears.
        for (double latest = Stage.Current.Clock.Seconds + Races; GameWorld.Self.race is not { IsRunning: true };)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("the race never begins");
            yield return Wait.Frame;
        }
        yield return Wait.For(RaceVerbs.ToTheFinish());
        Clog.Log($"[Job] {Stage.Current.Clock.Seconds:0}: place {GameWorld.Self.race?.PlayerPlace} in the race");
        // Goes on until the step changes. When it does not, this ends without an error, and
        // DoUntil comes back here to wait for another race.
        for (double latest = Stage.Current.Clock.Seconds + Races; Now == before && Stage.Current.Clock.Seconds < latest;)
        {
            yield return Wait.For(Press(Key.Enter)); // the table of results
            yield return Wait.Seconds(1);
        }
    }

    static string Describe() => Quests is { trackedQuest: { } quest, trackedQuestSave: { } save } ? $"{quest.questId}, step {save.currentClusterId + 1}" : "no job";

    /// <summary>
    /// The order of the arms matters: a drive whose target is the trunk or something for it is
    /// really a matter of carrying, and must be caught before the plain drive. Objectives without
    /// an arm of their own end in a talk.
    /// </summary>
    static IEnumerator<Wait> Obey(EObjective what, SceneObject target) => what switch
    {
        EObjective.DriveToPlace when target == Car.trunk?.Object || target.Get<TrunkItem>() != null => Carry(target),
        EObjective.DriveToPlace or EObjective.EnterRace => DriveInto(target),
        EObjective.StartTowing => HitchUp(target),
        // Over night it was unhitched.
        EObjective.TowToPlace => target.Get<Quorv_TruckTrailer>() != null ? HitchUp(target) : TowTo(target),
        EObjective.InteractWith => Pull(target),
        EObjective.GiveItemToNpc or EObjective.HasItemsInTrunk or EObjective.PlaceItemToSlot => Carry(target),
        EObjective.PickupItem => PickUp(target),
        _ => Talk(target),
    };

    static IEnumerator<Wait> Talk(SceneObject person)
    {
        // Brings him near; the steps below bring him close enough and turn him to the person, as
        // the command acts on what he looks at.
        yield return Wait.For(GoTo(person));
        yield return Wait.For(new DemoPerson().WalkTo(person)); // he can be seen over the car's roof, and not be spoken to
        yield return Wait.For(new DemoPerson().LookAt(person));
        yield return Wait.For(PlayerVerbs.Command(ECommand.TalkWithNpc));
        yield return Wait.For(Answer());
    }

    /// <summary>To the end of the talk, each time with other answers.</summary>
    static IEnumerator<Wait> Answer()
    {
        // The start shifts by one with each talk. Counting from 0, Down follows the second Enter,
        // from 1 the first and from 2 the third, and then every third one.
        int answers = talks++;
        yield return Wait.Seconds(0.5f);
        // Without a dialogue the loop is passed over, so calling this after an action that may or
        // may not start a talk costs one second.
        for (double latest = Stage.Current.Clock.Seconds + Talks; WorldState.IsDialogue;)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("the talk never ends");
            yield return Wait.For(Press(Key.Enter));
            yield return Wait.RealSeconds(DemoHome.Reads);
            if (answers++ % 3 == 1) yield return Wait.For(Press(Key.Down));
        }
        yield return Wait.Seconds(0.5f);
    }

    static IEnumerator<Wait> PickUp(SceneObject thing)
    {
        yield return Wait.For(GoTo(thing));
        // A target that is an entity is the thing itself; otherwise the marker shows a place to
        // search.
        if (thing.Get<Entity>() is { } seen) yield return Wait.For(PlayerVerbs.Take(seen));
        else
        {
            // He looks round until he knows better.
            yield return Wait.For(new DemoPerson().StandAt(thing.Transform.Position));
            // Leaves as soon as the marker points elsewhere, or after the limit, when DoUntil
            // tries again.
            for (double latest = Stage.Current.Clock.Seconds + Searches; Quests.pathTargetPoint1?.Object == thing && Stage.Current.Clock.Seconds < latest;) yield return Wait.Frame;
        }
    }

    /// <summary>The marker shows the thing first, then whoever or whatever it is for.</summary>
    static IEnumerator<Wait> Carry(SceneObject target)
    {
        bool isCar = target == Car.trunk?.Object;
        yield return Wait.For(GoTo(target));
        // Read before OpenTrunk, which changes the answer. It matters just when he brings
        // something.
        bool wasShut = isCar && Held != null && IsTrunkShut;
        if (isCar) yield return Wait.For(OpenTrunk());
        if (wasShut)
        {
            // It goes in by itself as soon as he sees where.
            yield return Wait.For(new DemoPerson().LookAt(target));
            // If his hand is empty after this, the thing has gone in and there is nothing left to
            // command; else he puts it in himself below.
            yield return Wait.Seconds(UntilLoaded);
            if (Held == null) yield break;
        }
        // Whoever comes with empty hands is sent on to his trunk, unless somebody takes it out for him.
        if (Held == null && target.Get<NpcController>() != null) yield return Wait.For(Talk(target));
        // Nothing to give: the next round of DoUntil follows the marker to wherever the thing is.
        if (Held == null && (target.Get<NpcController>() != null || target.Get<GenericItemSlot>() != null)) yield break;
        if (Held == null)
        {
            // At the car he takes the first item found in the trunk; elsewhere the target is the
            // thing to pick up.
            SceneObject thing = isCar ? target.GetInTree<TrunkItem>()?.Object ?? throw new DemoFailure("there is nothing in the trunk") : target;
            yield return Wait.For(PlayerVerbs.Take(thing.Get<Entity>()!));
            yield break;
        }
        if (target.Get<DoorCarPart>() != null) yield return Wait.For(new DemoPerson().WalkTo(target));
        yield return Wait.For(new DemoPerson().LookAt(target));
        // The trunk and a car door take the same command, a person gets the thing as a gift, and
        // whatever remains is treated as a slot.
        yield return Wait.For(PlayerVerbs.Command(isCar || target.Get<DoorCarPart>() != null ? ECommand.PutIntoTrunk : target.Get<NpcController>() != null ? ECommand.GiveToNpc : ECommand.PutItemToSlot));
        // A gift may start a talk, which has to be over before he moves on.
        if (!isCar) yield return Wait.For(Answer());
        yield return Wait.Seconds(0.6f);
    }

    /// <summary>
    /// A lid that is missing or taken off counts as not shut, since there is nothing to open then.
    /// </summary>
    static bool IsTrunkShut => Player.assembler!.GetCurrentPart("trunk") is { Flags: { IsInstalled: true, isOpen: false } };

    static IEnumerator<Wait> OpenTrunk()
    {
        if (!IsTrunkShut) yield break;
        MainCarPart lid = Player.assembler!.GetCurrentPart("trunk")!;
        yield return Wait.For(new DemoPerson().LookAt(lid.Object));
        yield return Wait.For(PlayerVerbs.Command(ECommand.OpenClose));
        yield return Wait.Seconds(1);
    }

    static IEnumerator<Wait> Pull(SceneObject lever)
    {
        yield return Wait.For(GoTo(lever));
        // What lies there in pieces is put together first.
        if (lever.GetUpwards<AssembledProp>() is { } machine && !machine.IsFullyAssembled())
        {
            // The keys below work on the machine once its own camera is on, and this brings that
            // about.
            yield return Wait.For(KneelBefore(machine));
            // Three tries for each part, so 12 for a machine of four; it stops earlier when the
            // last part is in.
            for (int i = 0; i < machine.Parts.Count * 3 && !machine.IsFullyAssembled(); i++)
            {
                // With a touch screen the first missing part is tapped; with keys E is pressed,
                // without choosing a part.
                yield return Wait.For(Stage.Current.Input.HasTouchScreen && machine.Parts.Find(static one => !one.IsInstalled) is { } piece ? PlayerVerbs.Tap(piece.Transform.Position) : Press(Key.E));
                yield return Wait.Seconds(0.8f);
            }
            yield return Wait.Seconds(1);
        }
        yield return Wait.For(new DemoPerson().LookAt(lever));
        yield return Wait.For(PlayerVerbs.Command(ECommand.Use));
        // Leaves the lever time to go down, since the loop below would pass at once if it were not
        // pulled yet.
        yield return Wait.Seconds(1);
        while (lever.Get<PullLever>() is { isPulled: true }) yield return Wait.Frame;
        // Then the town comes, and whoever he looks for is among them.
        if (lever.GetUpwards<SluiceRain>() != null) yield return Wait.Seconds(UntilTheyStand);
    }

    /// <summary>That happens by itself as soon as he is near, which may be now.</summary>
    static IEnumerator<Wait> KneelBefore(AssembledProp machine)
    {
        // He walks forward in short steps, turning to the machine before each, until its camera
        // comes on.
        for (double latest = Stage.Current.Clock.Seconds + UntilNear; !machine.VirtualCamera.Active && Stage.Current.Clock.Seconds < latest;)
        {
            yield return Wait.For(new DemoPerson().Face(machine.Transform.Position));
            Vector3 before = Here;
            yield return Wait.For(Step(Key.W, 0.3f));
            // He may have got out on the far side of his car.
            if (Vector3.Distance(before, Here) < 0.1f) yield return Wait.For(Step(Key.A, 1));
        }
    }

    static IEnumerator<Wait> Step(Key way, float seconds)
    {
        // The key stays down over the whole wait, so he keeps walking until it is released below.
        Stage.Current.Input.Hold(way, true);
        yield return Wait.Seconds(seconds);
        Stage.Current.Input.Hold(way, false);
    }

    /// <summary>On foot when it is near, else by car and the last steps on foot.</summary>
    static IEnumerator<Wait> GoTo(SceneObject target)
    {
        // With something in his hand he walks however far it is, because SitDown would make him
        // drop it.
        if (Vector3.Distance(Here, target.Transform.Position) < OnFoot || Held != null)
        {
            if (IsDriving) yield return Wait.For(GetOut());
            if (MathF.Abs(target.Transform.Position.Y - Here.Y) > OneFloor) yield return Wait.For(new DemoPerson().ClimbTo(target.Transform.Position));
            yield break; // whoever looks at it walks there
        }
        yield return Wait.For(GetIn());
        // Needs him at the wheel, and puts him back there when it has been to the pump.
        yield return Wait.For(Refuel());
        yield return Wait.For(Trip().Drive(FindParking(target.Transform.Position), Beside, static () => false));
        yield return Wait.For(GetOut());
    }

    /// <summary>On the road, when it comes near enough to walk from there, but not in the door of the boathouse.</summary>
    static Vector3 FindParking(Vector3 place)
    {
        // The last point of the way is left out, and so are points within 15 of the door; of the
        // others the one nearest the end of the way is taken.
        Vector3 onRoad = DemoTrip.OverTheRoads(place).SkipLast(1).LastOrDefault(static at => Vector3.Distance(at, door) > FromDoor);
        // The car may stop up to 4 short, so the point must lie within 80 - 4 = 76 for the rest to
        // be walked. A road point 70 away is used, at 78 a place beside the target is sought.
        return Vector3.Distance(onRoad, place) < OnFoot - Beside ? onRoad : DemoParking.FindBeside(Car, place);
    }

    static IEnumerator<Wait> DriveInto(SceneObject place)
    {
        (QuestNode?, int?) before = Now;
        yield return Wait.For(GetIn());
        yield return Wait.For(Refuel());
        // Drives onto the place itself, and passes a condition that turns true when the step
        // changes, as reaching the spot may already fulfil it.
        yield return Wait.For(Trip().Drive(place.Transform.Position, 1, () => Now != before));
    }

    /// <summary>And starts the engine, and opens the door of the boathouse.</summary>
    internal static IEnumerator<Wait> GetIn()
    {
        // What he lost on the road yesterday lies in the boathouse today.
        if (!IsDriving && GameWorld.Self.assemblingScene?.nextMarker != null && Car is { Assembler.CanDrive: false } or { State.isInsideGarage: true, Assembler.IsCarAssembled: false }) yield return Wait.For(GuideVerbs.Follow(1));
        if (!IsDriving) yield return Wait.For(SitDown());
        // The key toggles the engine, so the state is looked at before each press; a vehicle that
        // is not there yet counts as not running.
        for (int i = 0; i < 5 && Quorv_SceneManager.Instance.activePlayerVehicle is not { engineRunning: true }; i++)
        {
            yield return Wait.For(Press(Key.I));
            yield return Wait.Seconds(1.5f);
        }
        // What follows is the way out of the boathouse. After the door he looks where the car
        // points: below 0.3, which is more than about 72 degrees away from the slipway, he backs
        // out until he is within 5 of it.
        if (!Car.State.isInsideGarage || GameWorld.Self.assemblingScene?.garageDoors is not { } door) yield break;
        if (!door.State)
        {
            yield return Wait.For(Press(Key.E));
            yield return Wait.Seconds(3.5f);
        }
        // There is no room to turn round.
        if (Vector3.Dot(Car.Transform.Forward, Vector3.Normalize(slipway - Car.Transform.Position with { Y = 0 })) < 0.3f) yield return Wait.For(Trip().BackUpTo(static () => slipway, static () => Vector3.Distance(Car.Transform.Position with { Y = 0 }, slipway) < Backed));
    }

    /// <summary>At the Last Pump, as soon as the lamp is on: flap, nozzle, and a word with Hollin.</summary>
    static IEnumerator<Wait> Refuel()
    {
        const float LampIsOn = 0.2f, LongestFill = 40;
        // Ends here with more than a fifth in the tank, or in a scene without a pump.
        if (Car.carData!.liquidFuel.amount01 > LampIsOn || Stage.Current.Scenes.FindFirst<FuelStation>() is not { } station) yield break;
        Clog.Log($"[Job] {Stage.Current.Clock.Seconds:0}: to the pump with {Car.carData.liquidFuel.amount01:P0}");
        // Stops 3 ahead of the marker, which leaves room to stand at the flap.
        yield return Wait.For(Trip().Drive(station.placeMarker.Transform.Position + RoomForTheNozzle * station.placeMarker.Transform.Forward, Beside, static () => false));
        yield return Wait.For(GetOut());
        if (Car.Doors.FuelCap is { Flags.isOpen: false } flap)
        {
            yield return Wait.For(new DemoPerson().LookAt(flap.Object));
            yield return Wait.For(PlayerVerbs.Command(ECommand.OpenClose));
            yield return Wait.Seconds(1);
        }
        // The flap must be open before this: he takes the nozzle, looks at the tank's slot and
        // puts it in, and then talks to the person at the pump.
        yield return Wait.For(PlayerVerbs.Take(station.gun));
        yield return Wait.For(new DemoPerson().LookAt(Car.Tanks.fuelSlot!.Object));
        yield return Wait.For(PlayerVerbs.Command(ECommand.InstallFuelGun));
        yield return Wait.Seconds(1);
        yield return Wait.For(Talk(GameWorld.Self.npcs.Find(one => one.nameId == station.npc)!.Object));
        // Waits while the station says that it is filling, at most 40 seconds, and goes on at once
        // if it is not.
        for (double latest = Stage.Current.Clock.Seconds + LongestFill; station.mode == FuelStation.GuideMode.Fills && Stage.Current.Clock.Seconds < latest;) yield return Wait.Frame;
        // The callers drive on right after this, so he has to sit in the car again.
        yield return Wait.For(GetIn());
    }

    static IEnumerator<Wait> SitDown()
    {
        // He gets in with empty hands; GoTo walks whenever he holds something for this reason.
        if (Held != null) yield return Wait.For(PlayerVerbs.DropIt());
        if (MathF.Abs(Car.Transform.Position.Y - Here.Y) > OneFloor) yield return Wait.For(new DemoPerson().ClimbTo(Car.Transform.Position));
        // It may lie somewhere on the road.
        MainCarPart door = Player.assembler!.GetCurrentPart("door fl")!;
        // A door that is open or not on the car needs no opening.
        if (door.Flags is { IsInstalled: true, isOpen: false })
        {
            yield return Wait.For(new DemoPerson().LookAt(door.Object));
            yield return Wait.For(PlayerVerbs.Command(ECommand.OpenClose));
            yield return Wait.Seconds(1);
        }
        MainCarPart place = Player.assembler.GetCurrentPart("seat l")!;
        SceneObject seat = place.Flags.locked ? door.Object : place.Object; // where nobody builds he looks through it
        yield return Wait.For(new DemoPerson().LookAt(seat));
        // He may see it from behind a post of the lift.
        if (Player.state.mainCommand != ECommand.SitIntoCar)
        {
            // To the left of the seat, 1.1 away from it, from where he looks at it again.
            yield return Wait.For(new DemoPerson().StandAt(place.Transform.Position - BesideSeat * Car.Transform.Right));
            yield return Wait.For(new DemoPerson().LookAt(seat));
        }
        yield return Wait.For(PlayerVerbs.Command(ECommand.SitIntoCar));
        yield return Wait.Seconds(1.5f);
    }

    internal static IEnumerator<Wait> GetOut()
    {
        // The car must stand before he leaves it.
        yield return Wait.For(Trip().Stop());
        // A finger finds the way out before the key, and turns that from beside the car.
        if (!Stage.Current.Input.HasTouchScreen && Quorv_SceneManager.Instance.activePlayerVehicle is { engineRunning: true }) yield return Wait.For(Press(Key.I));
        yield return Wait.Seconds(0.3f);
        yield return Wait.For(Press(Key.F));
        yield return Wait.Seconds(1.5f);
        if (IsDriving) throw new DemoFailure($"he cannot get out at {Here:0}");
        // Usually the key has already stopped the engine; if it still runs, he switches it off
        // from outside.
        if (!Car.State.engineRunning) yield break;
        // Where there was no room beside his seat, he got out somewhere else.
        if (Player.state.mainCommand != ECommand.ToggleEngine && Player.state.otherCommand != ECommand.ToggleEngine) yield return Wait.For(new DemoPerson().WalkTo(Player.assembler!.GetCurrentPart("seat l")!.Object));
        yield return Wait.For(PlayerVerbs.Command(ECommand.ToggleEngine));
    }

    /// <summary>Past the trailer, straight on, and backwards until the two ends meet.</summary>
    static IEnumerator<Wait> HitchUp(SceneObject trailer)
    {
        (Vector3 at, Vector3 ahead, Vector3 aside) = (trailer.Transform.Position, trailer.Transform.Forward, trailer.Transform.Right);
        Clog.Log($"[Job] {trailer.Name} at {at:0}, facing {ahead:0.0}");
        yield return Wait.For(GetIn());
        // Read after getting in, since it belongs to the vehicle that he is driving.
        Quorv_TrailerAttacher hitch = Quorv_SceneManager.Instance.activePlayerVehicle!.OtherAddonsManager!.TrailerAttacher!;
        // First behind the trailer and to its side: for one at the origin, 14 back and 6 aside, so
        // that he can pass along it.
        yield return Wait.For(Trip().Drive(at - 14 * ahead + 6 * aside, 5, static () => false));
        for (int i = 0; i < 3 && !hitch.IsTrailerNearby; i++)
        {
            // The three points lead from 5 aside over 1 to 0, so the car ends in line with the
            // trailer, 24 ahead, and can back straight towards it. Three passes are allowed.
            yield return Wait.For(Trip().Drive(at + 2 * ahead + 5 * aside, at + 12 * ahead + aside, at + 24 * ahead));
            yield return Wait.For(Trip().BackUpTo(() => at, () => hitch.IsTrailerNearby));
        }
        yield return Wait.For(Press(Key.H));
        // The coupling takes a while. If it does not come about, the marker stays at the trailer
        // and DoUntil sends him here again.
        for (double latest = Stage.Current.Clock.Seconds + 15; !hitch.IsTrailerAttached && Stage.Current.Clock.Seconds < latest;) yield return Wait.Frame;
    }

    /// <summary>The trailer counts, which comes a car's length later.</summary>
    static IEnumerator<Wait> TowTo(SceneObject place)
    {
        yield return Wait.For(GetIn());
        yield return Wait.For(Trip().Drive(place.Transform.Position, 3, static () => false));
        // Taken from the car's heading on arrival, with the slope removed before it is brought to
        // length one. Heading along Z to a place at 100, he drives on to 107, and the trailer
        // comes to stand on the place.
        Vector3 on = place.Transform.Position + 7 * Vector3.Normalize(Car.Transform.Forward with { Y = 0 });
        yield return Wait.For(Trip().Drive(on));
        // The same key that hitches the trailer lets it go.
        yield return Wait.For(Press(Key.H));
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// A new trip for each drive, so nothing of the last one is carried over.
    /// </summary>
    internal static DemoTrip Trip() => new();

    static IEnumerator<Wait> Press(Key key) => PlayerVerbs.Press(key);
}
