namespace Kestrum;

/// <summary>Fits a few parts of the player's car when he is asked, and has tea the rest of the day.</summary>
[Needs<NpcController>, Needs<MovementAgent>, Needs<LadenHands>]
public sealed class AssistantAI : Component, IEveryFrame
{
    const float DELAY_PICKUP = 0.25f, DELAY_INSTALL = 0.15f, DELAY_WAIT_PART = 1;
    const float TeaSeconds = 240;
    const float Strays = 0.5f, Reach = 0.55f, FarthestPart = 16, GrabSeconds = 0.45f;

    public SceneObject mug = null!, hammer = null!;

    /// <summary>On sheet metal.</summary>
    public SoundID? hammering;

    /// <summary>Then it is time for tea.</summary>
    public int assistantHelpPartsCount = 5, partsInPassing = 2;

    /// <summary>In metres, and seconds: so near somebody comes up to him with a load or without, so far he steps aside, and so long he stays there.</summary>
    const float ComesUp = 1.2f, ComesCloser = 0.85f, StepsAside = 1.1f, StaysAside = 5;

    /// <summary>In metres: so far round the player's work he does nothing himself, and so near he comes to whoever only stands there.</summary>
    const float LeavesToWork = 4, LeavesToLook = 1.6f;

    /// <summary>In seconds: so long he stands by with his hammer while somebody else works there.</summary>
    const float StandsBy = 60;

    /// <summary>In seconds: after a bolt comes the next part.</summary>
    const float WorksOn = 6;

    /// <summary>Of what he looks at: the cosine of 20 degrees, and metres.</summary>
    const float BesideLook = 0.94f, LooksFor = 4;

    /// <summary>In seconds and metres, where the player stands before what he wants to reach.</summary>
    const float WaitsForRoom = 1, ReachesPast = 1.5f, LongestWay = 25;

    /// <summary>In seconds: whoever only comes to talk stops by then.</summary>
    const float GoesOn = 0.4f;

    /// <summary>More than any look tells.</summary>
    const float OnlyIfLeft = 3;

    /// <summary>In seconds, between two looks for what was left to him.</summary>
    const float LooksRound = 1;

    /// <summary>In meters: so near to his place, farther where that looks, and round what he is bent over, the player wants no second pair of hands. In seconds: so long he waits for room with the part, before he excuses himself.</summary>
    const float LeavesRoom = 2.6f, LeavesPicture = 4, LeavesEyes = 2, LongestWaitLaden = 1.5f;

    /// <summary>In meters, round what the player fetches next, or where he brings it, and how far off that he still is.</summary>
    const float LeavesNext = 1.6f, ComesLaden = 5;

    /// <summary>Of what is in the picture: the cosine of 35 degrees.</summary>
    const float InPicture = 0.82f;

    /// <summary>The ways that he can step, round him, and the places round a thing.</summary>
    const int WaysAside = 8, WaysRound = 12;

    /// <summary>Each meter of a walk is worth so many of a stretched arm.</summary>
    const float WalksRather = 0.1f;

    /// <summary>He steps over what lies about: else he would push one part into the next.</summary>
    static readonly LayerMask steppedOver = LayerMask.Of(Layer.CarPart, Layer.BrokenPart);

    readonly HashSet<MainCarPart> givenUp = [];
    AssistantHome? home;
    Routine? working;
    MainCarPart? held;
    bool isHome;

    /// <summary>He did not get through to where he was going: too much lies about.</summary>
    bool isShutOut;

    /// <summary>He does what was left to him, and nobody has to wait for his tea afterwards.</summary>
    bool isAtHisOwn;
    int partsToFit;
    double teaUntil, asideUntil, playerWorkedUntil, looksRoundAt;
    float pressed, made = -1;
    Vector3? aside;

    /// <summary>He has something to tell there, so he does not go home yet.</summary>
    [NotAuthored] public bool StaysHere { get; set; }

    /// <summary>The part he fetches or fits.</summary>
    public MainCarPart? targetPart { get; private set; }
    public int didInstallCount { get; private set; }

    /// <summary>Cars are put together by their owners: he only helps, and takes his time between.</summary>
    public bool HasTea => TeaLeft > 0;

    /// <summary>Of his cup, from 1 down to 0.</summary>
    public float TeaLeft => TeaSecondsLeft / TeaSeconds;
    public float TeaSecondsLeft => (float)Math.Max(teaUntil - Stage.Clock.Seconds, 0);

    public bool IsWorking => npc.npcState.Flags.IsWorking;

    /// <summary>This very moment a part of his has come on. What that brings waits for one that the player fits himself.</summary>
    [NotAuthored] public bool IsFitting { get; private set; }

    /// <summary>What was left to him can wait.</summary>
    public bool MayBeCalled => !HasTea && (!IsWorking || isAtHisOwn);

    /// <summary>Back with his tea, and not on his way between the parts.</summary>
    public bool IsAtRest => !IsWorking && isHome;

    /// <summary>He could fit it, but whoever builds a car ends it himself.</summary>
    public bool LeavesLast => Assembler is { Container: { IsLastLeft: true, carData.assembledFirstTime: false } };

    /// <summary>There is something that he could fit.</summary>
    public bool HasWork => Assembler is { Container.IsDone: false } assembler && FindPart(assembler) != null;

    /// <summary>The car has come so far by a part of his, and the player has fitted none since.</summary>
    public bool HasMade(float progress) => IsFitting || progress == made;

    /// <summary>What he would do besides, if he were told to.</summary>
    public TwinOffer? Twins => field ??= Object.Get<TwinOffer>();

    [Handed] readonly GameWorld world = null!;
    CarAssembler? Assembler => world.mainCarView?.Assembler;
    NpcController npc => field ??= Object.Get<NpcController>()!;
    MovementAgent agent => field ??= Object.Get<MovementAgent>()!;
    Animator Moves => field ??= Object.Get<Animator>()!;
    Collider Body => field ??= Object.Get<Collider>()!;
    LadenHands Hands => field ??= Object.Get<LadenHands>()!;

    public void Init(AssistantHome? home)
    {
        this.home = home;
        world.assistantAI = this;
        npc.StepsAside = true;
        Object.GetOrAdd<Homecoming>();
        agent.Map = home?.floor;
        if (home != null) Transform.SetPose(home.Transform.Position, home.Transform.Rotation);
        Object.Active = true;
        WorkshopSaves saves = world.ds.GetOrLoad<WorkshopSaves>();
        double away = saves.teaSeen.IsNull() ? 0 : (Stage.Clock.LocalTime - saves.teaSeen.GetDateTime()).TotalSeconds;
        teaUntil = Stage.Clock.Seconds + saves.teaLeft - Math.Clamp(away, 0, saves.teaLeft);
        world.ds.Saving += RememberTea;
    }

    /// <summary>Nobody gets more of his help by going out and coming back, and none less.</summary>
    void RememberTea()
    {
        if (WorldState.IsLeaving) FinishUnseen();
        WorkshopSaves saves = world.ds.GetOrLoad<WorkshopSaves>();
        (saves.teaLeft, saves.teaSeen) = (TeaSecondsLeft, DateTimeData.FromNow());
    }

    protected override void OnDestroyed() => world?.ds.Saving -= RememberTea;

    /// <summary>The player talked it over with him. A sponsor sees to the tea.</summary>
    public void TryBeginWork()
    {
        if (!CanBegin()) return;
        Sponsors.Thank("assistant_work");
        world.player!.Seat.TryStopEngine();
        StartWorking(assistantHelpPartsCount);
    }

    /// <summary>Less than he would do in passing. He goes through all parts for that.</summary>
    public bool HasLittleWork => Assembler is { } assembler && CountWork(assembler) < partsInPassing;

    /// <summary>The player called across the room.</summary>
    public void LendAHand()
    {
        if (!CanBegin()) return;
        bool stopped = world.player!.Seat.TryStopEngine();
        Say(HasLittleWork ? "ai_one" : stopped ? "ai_engine_off" : "ai_two");
        StartWorking(partsInPassing);
    }

    public void StartWorking(int parts)
    {
        // What he holds is the first of them.
        if (IsWorking && isAtHisOwn) (isAtHisOwn, partsToFit) = (false, didInstallCount + parts);
        else Begin(parts, isHisOwn: false);
    }

    void Begin(int parts, bool isHisOwn)
    {
        if (IsWorking || world.mainCarView is not { } car) return;
        (partsToFit, isAtHisOwn) = (parts, isHisOwn);
        DrinkTea(false);
        agent.StopMoving();
        // He does not carry parts down to the lake.
        if (!car.State.isInsideGarage && !car.Seats.HasDriver && world.carSpawner is { } spawner) car.WarpNow(spawner.GetSpawnPoint());
        home?.LookRound(world.assemblingScene?.liftView);
        npc.npcState.Flags.IsWorking = true;
        working = StartRoutine(Working());
    }

    public bool CouldFit(string place) => Assembler is { } assembler && assembler.GetCurrentPart(place) is { } part && CanFit(assembler, part);

    /// <summary>Whoever has just told him so does not see him finish his cup.</summary>
    public void BeginSoon() => (looksRoundAt, asideUntil, aside) = (0, 0, null);

    /// <summary>What he was told to do without any tea for it.</summary>
    void SeeToHisOwn()
    {
        if (Stage.Clock.Seconds < looksRoundAt) return;
        looksRoundAt = Stage.Clock.Seconds + LooksRound;
        if (!WorldState.InteractionBlocked && Assembler is { Sequence.LeftToOthers.Count: > 0, CarView: { State: { isInsideGarage: true, engineRunning: false }, Seats.HasDriver: false } } assembler && FindPart(assembler, isHisOwn: true) != null)
            Begin(assembler.Sequence.LeftToOthers.Count, isHisOwn: true);
    }

    /// <summary>For the few things that are worth leaving the workshop for. He goes home as soon as <see cref="StaysHere"/> is over.</summary>
    public void LeaveTea()
    {
        (StaysHere, isHome) = (true, false);
        DrinkTea(false);
    }

    /// <summary>Goes there with his hammer, and home again afterwards. Whoever calls him meanwhile comes first, and whoever works there himself has the place for as long as he likes.</summary>
    /// <param name="work">What he does there, frame by frame.</param>
    public IEnumerator<Wait> Hammer(Vector3 thing, IEnumerator<Wait> work)
    {
        home?.LookRound(world.assemblingScene?.liftView);
        for (bool isDone = false; !isDone;)
        {
            while (!HasRoomAt(thing)) yield return Wait.Frame;
            LeaveTea();
            npc.TakeInHand(hammer);
            IEnumerator<Wait> way = WalkTo(thing);
            while (HasRoomAt(thing) && way.MoveNext()) yield return Wait.Frame;
            // Somebody may have stood in his way, and he has stopped as he came.
            Vector3 stand = Transform.Position;
            while (HasRoomAt(thing) && agent.TryMoveToApproachPoint(stand, (thing - stand) with { Y = 0 })) yield return Wait.Frame;
            Moves.Set("hammer", true);
            npc.IsOnHisWay = true; // or he would turn to whoever watches him
            while (HasRoomAt(thing) && !(isDone = !work.MoveNext())) yield return Wait.Frame;
            Moves.Set("hammer", false);
            if (IsWorking) continue;
            npc.IsOnHisWay = false;
            if (!isDone) yield return Wait.For(StandBy(thing));
            if (IsWorking || !isDone && HasRoomAt(thing)) continue;
            npc.TakeInHand(null);
            StaysHere = false;
        }
    }

    /// <summary>Out of the way, but everybody sees that he is not done yet.</summary>
    IEnumerator<Wait> StandBy(Vector3 thing)
    {
        for (double latest = Stage.Clock.Seconds + StandsBy; !IsWorking && !HasRoomAt(thing) && Stage.Clock.Seconds < latest;)
        {
            if (aside == null && !npc.state.flags.isTalking) KeepOff(thing, LeavesToWork);
            yield return Wait.Frame;
        }
    }

    void KeepOff(Vector3 thing, float far)
    {
        if (home != null && (Transform.Position - thing).XZDistance2() < far * far) agent.TryMoveToMatchPoint(home.Transform);
        else agent.StopMoving();
    }

    /// <summary>Nobody else works there, or stands there, or wants something of him.</summary>
    public bool HasRoomAt(Vector3 thing) =>
        !IsWorking && aside == null && !npc.state.flags.isTalking
        && !(world.player is { state.flags.IsInCar: false } player && Vector3.Distance(player.Transform.Position with { Y = 0 }, thing with { Y = 0 }) < (WasPlayerAtWork && !IsCarWhole ? LeavesToWork : LeavesToLook));

    /// <summary>Whoever has fitted the last part has nothing more to do there.</summary>
    bool IsCarWhole => Assembler is { Container.IsDone: true };

    /// <summary>Between his walls.</summary>
    public bool IsAtHome(Vector3 place) => home?.floor.Covers(place) == true;

    /// <summary>Somebody else fits the parts now.</summary>
    public void StopIfWorking()
    {
        if (IsWorking) DoneWorking();
    }

    public void EveryFrame(float seconds)
    {
        Body.Spares = IsWorking || !isHome ? steppedOver : default;
        if (IsPlayerAtWork) playerWorkedUntil = Stage.Clock.Seconds + WorksOn;
        // On his way he crosses many looks that mean something else.
        npc.IsLookedPast = !isHome && (WasPlayerAtWork || IsBeforeNext || agent.hasPath);
        if (IsWorking || home == null || npc.state.flags.isTalking || npc.npcState.Flags is { FellOnGround: true } or { IsInCar: true }) return;
        if (!StaysHere) SeeToHisOwn();
        if (IsWorking || MakesWay(seconds) || StaysHere) return;
        if (isHome && Vector3.DistanceSquared(Transform.Position, home.Transform.Position) < Strays * Strays) return;
        if (mug.Active) DrinkTea(false);
        isHome = !agent.TryMoveToMatchPoint(home.Transform);
        if (isHome) DrinkTea(true);
    }

    /// <summary>Nobody has to carry a door round him, or to look past him at his own car.</summary>
    bool MakesWay(float seconds)
    {
        if (aside is { } place)
        {
            if (agent.TryMoveToApproachPoint(place, Transform.Forward)) return true;
            aside = null;
            // Somebody was in his way, and he has stopped among the parts.
            if (!FreeFloor.HasRoomToStand(Transform.Position, Stage.Physics)) asideUntil = 0;
            // He may stand there for long, while somebody works.
            if (!StaysHere) DrinkTea(true);
            return true;
        }
        if (Stage.Clock.Seconds < asideUntil) return true;
        bool isWanted = world.player is { state: var state } player && (IsAtHisGoal(player) || !isHome && (WasPlayerAtWork || !agent.hasPath && state.entLookAt != npc) && agent.IsInPlayersWay(Transform.Position) || state.flags is not { IsWalking: false, isMoving: false } && IsBefore(player.Transform, state.HoldsSomething() ? ComesUp : ComesCloser));
        pressed = isWanted ? pressed + seconds : 0;
        if (!isWanted || !world.player!.state.HoldsSomething() && pressed < GoesOn || FindAside(world.player) is not { } free) return false;
        (aside, asideUntil) = (free, Stage.Clock.Seconds + StaysAside);
        return true;
    }

    /// <summary>He brings a part, or stands at one whose bolts are loose.</summary>
    bool IsPlayerAtWork => world.player is { } player && (player.state.HeldPart != null || player.Building.WorksAt != null);

    /// <summary>Or has just been: he looks up, and wants to see his car.</summary>
    bool WasPlayerAtWork => Stage.Clock.Seconds < playerWorkedUntil;

    /// <summary>The player looks at what is marked for him, and he only happens to stand there.</summary>
    bool IsBeforeNext => world is { player: { } player, workplace.Next: { } next } && player.Eyes.GetRay() is var look
        && next.Position - look.From is var way && way.Length() < LooksFor && Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(look.Way)) > BesideLook;

    /// <summary>He brings a part to where somebody stands.</summary>
    bool IsAtHisGoal(PlayerController player) =>
        GoalOf(player) is { } goal && ((goal - Transform.Position) with { Y = 0 }).LengthSquared() < LeavesNext * LeavesNext && ((goal - player.Transform.Position) with { Y = 0 }).LengthSquared() < ComesLaden * ComesLaden;

    static Vector3? GoalOf(PlayerController player) => player.state.HeldPart?.heldPart.GetWorldInstalledAimPosition();

    bool IsBefore(Transform player, float near)
    {
        Vector3 way = (Transform.Position - player.Position) with { Y = 0 };
        return way.LengthSquared() < near * near && Vector3.Dot(Vector3.Normalize(way), player.Forward) > 0.5f;
    }

    /// <summary>The farthest from where the player goes and from his way to the car; none where he is wedged in.</summary>
    Vector3? FindAside(PlayerController somebody)
    {
        Transform player = somebody.Transform;
        float steps = IsAtHisGoal(somebody) ? LeavesNext : StepsAside;
        (Vector3? best, float farthest) = (null, 0);
        Vector3 ahead = player.Position + 2 * player.Forward, car = GoalOf(somebody) ?? world.mainCarView?.Transform.Position ?? ahead;
        for (int i = 0; i < WaysAside; i++)
        {
            (float x, float z) = MathF.SinCos(i * MathF.Tau / WaysAside);
            if (!home!.floor.FindNearest(Transform.Position + new Vector3(x, 0, z) * steps, 0.3f, out Vector3 free) || !FreeFloor.HasRoomToStand(free, Stage.Physics)) continue;
            float far = MathF.Min(ToLine(free, player.Position, ahead), ToLine(free, player.Position, car));
            if (far > farthest) (best, farthest) = (free, far);
        }
        return best;
    }

    static float ToLine(Vector3 place, Vector3 from, Vector3 to)
    {
        Vector3 line = (to - from) with { Y = 0 }, way = (place - from) with { Y = 0 };
        return Vector3.Distance(way, line * Math.Clamp(Vector3.Dot(way, line) / line.LengthSquared(), 0, 1));
    }

    protected override void OnDisabled()
    {
        if (IsWorking) DoneWorking();
    }

    /// <summary>He says why not.</summary>
    bool CanBegin()
    {
        if (Assembler is not { } assembler) return false;
        string? refusal = IsWorking && !isAtHisOwn ? "ai_busy" : IsCarWhole ? assembler.CarView is { Quorv.Damage.IsDented: true } ? "dents_begun" : "car_already_assembled" : HasTea ? "ai_tea" : FindPart(assembler) == null ? LeavesLast ? "ai_last_part" : "ai_cant_help" : null;
        if (refusal != null) Say(refusal);
        return refusal == null;
    }

    IEnumerator<Wait> Working()
    {
        for (didInstallCount = 0; didInstallCount < partsToFit;)
        {
            while (WorldState.InteractionBlocked) yield return Wait.Seconds(DELAY_WAIT_PART);
            if (Assembler is not { Container.IsDone: false } assembler) break;
            if (assembler.CarView is { State.engineRunning: true })
            {
                if (!isAtHisOwn) Say("ai_cant_engine_on");
                break;
            }
            targetPart = FindPart(assembler, isAtHisOwn);
            if (targetPart is not { } part)
            {
                if (!LeavesLast && !isAtHisOwn) Say(assembler.CarView is { State: { engineAttached: false, engineCanBeAttached: true } } ? "ai_cant_hoist" : "ai_cant_help");
                break;
            }
            yield return Wait.For(WalkTo(part.Transform.Position));
            if (part.Flags.IsHeld) continue; // somebody was faster
            if (isShutOut || assembler.IsAssembledPlaceID(part.PlaceID) || IsForOwner(assembler, part))
            {
                GiveUp(assembler, part);
                continue;
            }
            if (!part.Flags.IsInstalled)
            {
                yield return Wait.For(Pickup(part));
                for (double latest = Stage.Clock.Seconds + LongestWaitLaden; isAtHisOwn && !agent.GoesFirst && IsByPlayer(part.heldPart.GetWorldInstalledAimPosition());)
                {
                    agent.GoesFirst = Stage.Clock.Seconds > latest;
                    // Whoever only looks on from afar, or will come there next, is in nobody's way.
                    if (agent.GoesFirst && (world.player!.Transform.Position - part.heldPart.GetWorldInstalledAimPosition()).XZDistance2() < LeavesRoom * LeavesRoom) Say("ai_excuse_me");
                    yield return Wait.Frame;
                }
                yield return Wait.For(Bring(part.heldPart.GetWorldInstalledPosition()));
                yield return Wait.Seconds(DELAY_INSTALL);
                if (InstallHeld(assembler, part)) didInstallCount++;
                else GiveUp(assembler, part);
            }
            else
            {
                Finish(assembler, part);
                givenUp.Add(part); // once is enough, whatever became of it
            }
            yield return Wait.Seconds(DELAY_PICKUP);
        }
        if (LeavesLast && !isAtHisOwn) Say("ai_last_part");
        DoneWorking();
    }

    /// <summary>Whoever is bent over something there has the place until he is done.</summary>
    IEnumerator<Wait> Bring(Vector3 goal)
    {
        for (bool isThere = false; !isThere;)
        {
            while (IsPlayerBentOver(goal))
            {
                KeepOff(goal, LeavesRoom);
                yield return Wait.Frame;
            }
            IEnumerator<Wait> way = WalkTo(goal);
            while (!IsPlayerBentOver(goal) && !(isThere = !way.MoveNext())) yield return Wait.Frame;
        }
    }

    /// <summary>From now on it is the player's again.</summary>
    void GiveUp(CarAssembler assembler, MainCarPart part)
    {
        givenUp.Add(part);
        assembler.Sequence.LeftToOthers.Remove(part.PlaceID);
    }

    /// <summary>The player goes home meanwhile: whatever was taken on is done before anybody looks again.</summary>
    void FinishUnseen()
    {
        if (!IsWorking || Assembler is not { CarView.State.engineRunning: false } assembler) return;
        MainCarPart? next = held;
        FreeHands();
        while (didInstallCount < partsToFit && (next ?? FindPart(assembler, isAtHisOwn)) is { } part)
        {
            next = null;
            givenUp.Add(part); // once is enough, whatever becomes of it
            if (part.Flags.isWheel) part.Flags.isBalanced = true;
            if (!part.Flags.IsInstalled && (IsForOwner(assembler, part) || !assembler.TryInstallHeldPart(part))) continue;
            Finish(assembler, part);
            didInstallCount++;
        }
        DoneWorking();
    }

    void DoneWorking()
    {
        npc.npcState.Flags.IsWorking = StaysHere = isHome = false;
        if (didInstallCount > 0 && !isAtHisOwn) teaUntil = Stage.Clock.Seconds + TeaSeconds;
        targetPart = null;
        givenUp.Clear();
        working?.Stop();
        DropHeldEntity();
        agent.StopMoving();
    }

    /// <summary>What he was asked for by name goes first. Of all else that fits, what lies farthest from where the player looks, and last what he is led to himself or what shuts the engine in. What went wrong once is left alone.</summary>
    MainCarPart? FindPart(CarAssembler assembler, bool isHisOwn = false)
    {
        assembler.Sequence.FindNextPartInSequenceToAssemble();
        (MainCarPart? farthest, float least) = (null, float.MaxValue);
        foreach (string place in assembler.Container.WholeSequenceOfParts)
        {
            if (isHisOwn && !assembler.Sequence.LeftToOthers.Contains(place) || assembler.GetCurrentPart(place) is not { } part || !CanFit(assembler, part)) continue;
            float meant = (isHisOwn ? -FarFromPlayer(assembler, part) : MeantByPlayer(part)) + (part == assembler.Container.nextPartToAssemble || assembler.Sequence.ShutsIn(part) ? OnlyIfLeft : 0) - (assembler.Sequence.LeftToOthers.Contains(place) ? 2 * OnlyIfLeft : 0);
            if (meant < least) (farthest, least) = (part, meant);
        }
        return farthest;
    }

    /// <summary>Also from where the player goes next. In meters, all ways together.</summary>
    float FarFromPlayer(CarAssembler assembler, MainCarPart part)
    {
        Vector3 lies = part.Transform.Position, goal = part.heldPart.GetWorldInstalledAimPosition(), player = world.player?.Transform.Position ?? lies;
        Vector3 next = assembler.Container.nextPartToAssemble is { } wanted ? wanted.Transform.Position : player;
        return Vector3.Distance(lies, player) + Vector3.Distance(goal, player) + Vector3.Distance(lies, next) + Vector3.Distance(goal, next);
    }

    bool IsByPlayer(Vector3 place)
    {
        if (world.player is not { state.flags.IsInCar: false } player) return false;
        Vector3? goal = player.state.HeldPart?.heldPart.GetWorldInstalledAimPosition() ?? (Assembler?.Container.nextPartToAssemble is { Flags.IsInstalled: false } next ? next.Transform.Position : null);
        if (goal is { } there && ((place - there) with { Y = 0 }).Length() < LeavesNext) return true;
        Vector3 way = (place - player.Transform.Position) with { Y = 0 };
        float away = way.Length();
        return away < LeavesRoom || away < LeavesPicture && Vector3.Dot(way / away, player.Transform.Forward) > InPicture;
    }

    /// <summary>He sees it from so near, or something beside it, that two more hands would fill his picture.</summary>
    bool IsPlayerBentOver(Vector3 place) =>
        world.player is { state.flags.IsInCar: false, camera.IsAtEyes: false } && Stage.Drawing.Camera is { } eyes && (place - eyes.Transform.Position).XZDistance2() < LeavesEyes * LeavesEyes;

    /// <summary>From -1 behind his back to 1 before his eyes.</summary>
    float MeantByPlayer(MainCarPart part) => world.player is { } player && player.Eyes.GetRay() is var look ? Vector3.Dot(look.Way, Vector3.Normalize(part.Transform.Position - look.From)) : 0;

    /// <summary>Also what only fits once the first of it is on.</summary>
    int CountWork(CarAssembler assembler)
    {
        CarAssemblingContainer car = assembler.Container;
        int count = car.WholeSequenceOfParts.Count(place => assembler.GetCurrentPart(place) is { } part && IsHisWork(assembler, part));
        return car.carData.assembledFirstTime ? count : Math.Min(count, car.totalCount - car.installedCount - 1);
    }

    /// <summary>Whoever builds a car closes its hood and fits whatever comes last. What it loses later is only work.</summary>
    static bool IsForOwner(CarAssembler assembler, MainCarPart part) => !assembler.Container.carData.assembledFirstTime && (part == assembler.CarView!.Doors.hood || assembler.Container.IsLastLeft);

    bool CanFit(CarAssembler assembler, MainCarPart part) => IsHisWork(assembler, part) && (part.Flags.IsInstalled || assembler.Rules.IsPossibleToInstall(part.ID) == CarAssembler.POSSIBLE_TO_INSTALL);

    bool IsHisWork(CarAssembler assembler, MainCarPart part) =>
        !givenUp.Contains(part) && !IsForOwner(assembler, part) && part != world.player?.Building.LooseOne && !part.Flags.IsHeld && !part.Flags.IsMusic && !part.Flags.broken && !assembler.IsAssembledPlaceID(part.PlaceID)
        && Vector3.DistanceSquared(part.Transform.Position, assembler.CarView!.Transform.Position) < FarthestPart * FarthestPart;

    /// <summary>To where his hands reach it.</summary>
    IEnumerator<Wait> WalkTo(Vector3 thing)
    {
        Vector3 stand = FindStand(thing);
        double looksAgain = 0, latest = Stage.Clock.Seconds + LongestWay;
        isShutOut = false;
        while (agent.TryMoveToApproachPoint(stand, (thing - stand) with { Y = 0 }))
        {
            if (isShutOut = Stage.Clock.Seconds > latest)
            {
                agent.StopMoving();
                break;
            }
            // Past somebody who watches him he reaches as far as he can.
            if (agent.StoodBefore > WaitsForRoom && Vector3.Distance(Transform.Position, stand) < ReachesPast)
            {
                agent.StopMoving();
                break;
            }
            // The player has come there meanwhile.
            if (Stage.Clock.Seconds > looksAgain && agent.IsInPlayersWay(stand)) (stand, looksAgain) = (FindStand(thing), Stage.Clock.Seconds + WaitsForRoom);
            yield return Wait.Frame;
        }
    }

    /// <summary>Near it, with nothing round his feet, and neither before the player's eyes nor between him and his work: rather he stretches.</summary>
    Vector3 FindStand(Vector3 thing)
    {
        Vector3 below = thing with { Y = Transform.Position.Y };
        if (agent.Map is not { } floor) return below;
        (Vector3? best, float least) = (null, float.MaxValue);
        for (float away = Reach; away < 4 * Reach; away += Reach)
            for (int i = 0; i < WaysRound; i++)
            {
                (float x, float z) = MathF.SinCos(i * MathF.Tau / WaysRound);
                if (!floor.FindNearest(below + new Vector3(x, 0, z) * away, 0.15f, out Vector3 free) || !FreeFloor.HasRoomToStand(free, Stage.Physics) || agent.IsInPlayersWay(free)) continue;
                float costs = away + Vector3.Distance(free, Transform.Position) * WalksRather;
                if (costs < least) (best, least) = (free, costs);
            }
        return best ?? (floor.FindNearest(below, FarthestPart, out Vector3 nearest) ? nearest : below);
    }

    IEnumerator<Wait> Pickup(MainCarPart part)
    {
        if (part.Flags.isWheel) part.Flags.isBalanced = true; // he does that by ear
        held = part;
        part.PickedUp();
        (npc.HandsFull, agent.IsLaden) = (true, true);
        Moves.Set("carry", true);
        Hands.CloseRound(part);
        part.StartRoutine(part.heldPart.PickUpAnimated(Hands.eyes));
        yield return Wait.Seconds(GrabSeconds);
    }

    bool InstallHeld(CarAssembler assembler, MainCarPart part)
    {
        if (held != part) return false;
        if (IsForOwner(assembler, part))
        {
            DropHeldEntity();
            return false;
        }
        assembler.CarView!.Doors.ShutLidOver(part.PlaceID)?.ForceOpen();
        if (!assembler.TryInstallHeldPart(part))
        {
            DropHeldEntity();
            return false;
        }
        FreeHands();
        Finish(assembler, part);
        npc.Call(RLM.TranslateInsert("help_fitted", RLM.Translate(part.nameId)));
        return true;
    }

    void Finish(CarAssembler assembler, MainCarPart part)
    {
        IsFitting = true;
        assembler.Bolts.Finish(part);
        (IsFitting, made) = (false, assembler.Container.progress.Value);
    }

    void DropHeldEntity()
    {
        if (held is { Flags.IsInstalled: false } part && part.IsAlive()) part.Throw(DropRoom.MakeFor(part, Transform) ? Transform.Forward : Vector3.Zero);
        FreeHands();
    }

    void FreeHands()
    {
        held = null;
        Hands.LetGo();
        (npc.HandsFull, agent.IsLaden, agent.GoesFirst) = (false, false, false);
        Moves.Set("carry", false);
    }

    void DrinkTea(bool on) => npc.TakeInHand(on ? mug : null, "tea");

    void Say(string key) => npc.Call(RLM.TranslateInsert(key, Assembler?.NameOfFirstLeft));
}
