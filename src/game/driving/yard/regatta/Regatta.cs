namespace Kestrum;

/// <summary>
/// The town's regatta, without water: through the gates, off the trampoline, and the ball into the net. Whoever asks for it is
/// brought to the line, and off he goes with everybody who drove it well before.
/// </summary>
public sealed class Regatta : Component, IEveryFrame, ITimeProvider, IPlayersWaitProvider
{
    const float EndsBeyond = 170, RestsFor = 5, GlancesFor = 2.5f, MissedFor = 2.5f, Touched = 2, TouchedAgain = 1; // seconds, metres
    const float Moves = 1; // m/s
    const float FromMiddle = 1.3f; // metres, to where his nose and his tail are as wide as he is
    const float Near = 26; // metres
    const float Lights = 1; // seconds from one to the next
    const float ReachesBall = 9, LosesBall = 14; // metres
    const float Beyond = 8; // metres behind a gate from which on nobody takes it any more
    const float Strays = 45; // metres beside the way from gate to gate
    const float StandsBehind = 3, Above = 3, Drop = 0.2f; // metres
    const int Kept = 3;

    [Handed] readonly GameWorld world = null!;

    static readonly Color[] paints = [new(0.76f, 0.3f, 0.22f), new(0.23f, 0.45f, 0.55f), new(0.88f, 0.69f, 0.24f), new(0.5f, 0.44f, 0.62f), new(0.38f, 0.58f, 0.42f), new(0.85f, 0.82f, 0.74f)];

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    readonly List<float> times = [];
    readonly List<RoundDriver> drivers = [];
    readonly Vector3[] cars = new Vector3[RegattaRoom.Most + 5];
    readonly PlayerActionTimer idle = new();
    Vector3[] buoys = [];
    RegattaPlayer? player;
    RegattaRound round = new();
    RegattaField field = null!;
    float elapsed, untilPlace;
    double lastTouch;
    int next;
    bool isAtLine, hasMissed, arePlacesShown;
    Routine? running;

    /// <summary>In their order.</summary>
    public List<PlayerGameWaypoint> gates = [];

    /// <summary>Before the first gate, where everybody waits for the lights.</summary>
    public Transform line = null!;
    public RaceCountdownUI countdown = null!;

    /// <summary>Out of a round, or back to its line.</summary>
    public SceneObject wayOut = null!;
    public PauseMenu pause = null!;

    /// <summary>To the last gate, from wherever he got to.</summary>
    public SceneObject wayBack = null!;
    public SinglePlayerBall ball = null!;
    public BallTrigger goal = null!;
    public Particles confetti = null!;
    public ResultsPanel results = null!;
    public SceneObject display = null!;
    public GameDescription description = null!;

    /// <summary>From the car to what comes next.</summary>
    public ArrowUI way = null!;
    public Label distance = null!;
    public WidgetTimer timer = null!;
    public WidgetProgress progress = null!;
    public WidgetRacePlaces places = null!;
    public WidgetShowMessage message = null!;

    /// <summary>What is still to be had while he drives.</summary>
    public WidgetReward prize = null!;
    public WidgetFinalPlace finalPlace = null!;
    public RoundEnd end = null!;
    public SoundID gateSound = null!, endSound = null!, touchSound = null!;

    /// <summary>Somebody who drives along.</summary>
    public Template driver = null!;

    /// <summary>The best rounds of the town, as codes.</summary>
    public List<string> town = [];

    /// <summary>Who is faster than this gets something for it, once a visit.</summary>
    public float parSeconds = 75;
    public Reward reward = new();

    bool hasPaid;

    /// <summary>Since the start, while the player reads how he did, and when the last of the others is in.</summary>
    float late, last;

    public bool IsPlaying => player != null;

    /// <summary>He drove past a gate, or far off.</summary>
    public bool IsAstray => IsPlaying && !isAtLine && (hasMissed || DistanceFromWay() > Strays);
    public string PrizeText => hasPaid ? "–" : $"+{reward.money.ToString("N0", RLM.Culture)}";
    string Limit => UIUtils.GetLimitAsStr((int)parSeconds);
    public string ConditionText => RLM.TranslateInsert("finish_in_time", Limit);

    public float GetTimeSec() => elapsed;
    public bool IsStopped() => player == null;

    /// <summary>Who is in, of all who drive. The player is.</summary>
    public (int Present, int Needed) GetPlayers() => (field.ArrivedBy(late), field.Count);
    public float TimeLeft() => MathF.Max(last - late, 0);

    /// <summary>The player wants to drive a round.</summary>
    public void Invite() => LoadingPanel.DoBehind(() =>
    {
        Stop();
        if (Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive()) LineUp(car);
    });

    /// <summary>Whoever is stuck stands at the gate that he took last, with the next one before him. Nothing is won by it: his nose is no further than when he came there.</summary>
    public void PutBack()
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        message.Hide();
        if (next == 0)
        {
            Quorv.Transport(car, line.Position, line.Rotation);
            return;
        }
        Vector3 last = gates[next - 1].Transform.Position, way = ((next < gates.Count ? gates[next].Transform : ball.Transform).Position - last).XZPlaneNormalized(), place = last - way * StandsBehind;
        if (Stage.Physics.Ray(place + Above * Vector3.UnitY, -Vector3.UnitY, 2 * Above, ground, out Hit hit)) place = hit.Point;
        Quorv.Transport(car, place + Drop * Vector3.UnitY, way.LookRotation());
    }

    public void OpenMenu()
    {
        if (!Stage.Input.WasPressed(Key.East)) pause.Open(nameof(StateSettingsMenu)); // at the wheel this button brings the car back to the road
    }

    /// <summary>Beside the line, or where a round has just ended.</summary>
    public bool IsAtStart(Vector3 place) => (place - gates[0].Transform.Position).XZDistance2() < Near * Near || (place - goal.Transform.Position).XZDistance2() < Near * Near;

    /// <summary>Everybody in the room where the player drives, his own best round among them.</summary>
    public IEnumerable<(string Code, RegattaRound Round)> Known()
    {
        RegattaSaves saves = RegattaSaves.Of(world.ds);
        IEnumerable<string> all = [.. saves.Chosen?.rounds ?? (saves.room == RegattaSaves.Alone ? [] : town), .. saves.own is { } own ? [own] : Array.Empty<string>()];
        // A room that he sent away comes back with himself in it.
        foreach (string code in all.Distinct())
            if (RoundCode.Read(code) is { } known)
                yield return (code, known);
    }

    protected override void OnStarted()
    {
        foreach (PlayerGameWaypoint gate in gates)
        {
            gate.OnPlayerEntered += Pass;
            foreach (SceneObject buoy in gate.Object.Children)
                if (buoy.Get<CollisionWall>() is { } wall)
                    wall.OnPlayerCollided += Touch;
        }
        buoys = [.. gates.SelectMany(static gate => gate.Object.Children).Where(static one => one.Get<CollisionWall>() != null).Select(static one => one.Transform.Position)];
        goal.OnBallEntered += Score;
        timer.SetTimer(this);
        results.SetResults(times);
        (pause.Leave, pause.BeginAnew, pause.GoBack) = (Stop, Invite, PutBack);
        Stop();
    }

    public void EveryFrame(float seconds)
    {
        if (way.player.IsAlive() && way.objective.IsAlive()) distance.Text = MarkerPlace.HowFar(way.player!.Position, way.objective!.Position);
        if (player == null)
        {
            WelcomeCar();
            return;
        }
        if (isAtLine) ShowOthers(0, 0);
        else GoOn(seconds);
        if (!player.IsAlive() || !player.HasAuthority || !IsHere(player)) BreakOff("regatta_left");
        else if (isAtLine || player.Object.Get<Body>()!.Velocity.LengthSquared() > Moves * Moves) idle.Refresh();
        else if (idle.Step(seconds)) BreakOff("regatta_stopped");
    }

    void GoOn(float seconds)
    {
        elapsed += seconds;
        if (elapsed > parSeconds && !hasPaid) prize.Lose();
        Remember(seconds);
        ShowOthers(elapsed, seconds);
        FollowAll();
        if (next < gates.Count) WatchGate();
        else PointPastBall();
        if (!IsHere(ball)) ReturnBall();
    }

    void FollowAll()
    {
        for (int i = 0; i < field.Count - 1; i++)
        {
            int gate = field.NextGateOf(i, elapsed - drivers[i].Late);
            field.Follow(i, gate, LeftTo(gate, drivers[i].Transform.Position));
        }
        field.Follow(field.Count - 1, next, LeftTo(next, player!.Transform.Position));
        if (!field.HasChanged() && arePlacesShown) return;
        arePlacesShown = true;
        places.Show(field.OrderNow(RLM.Translate("race_you")), field.PlaceNow);
    }

    /// <summary>Behind the last gate there is the net, and behind that nothing.</summary>
    float LeftTo(int gate, Vector3 from) => gate > gates.Count ? 0 : ((gate < gates.Count ? gates[gate].Transform : goal.Transform).Position - from).XZDistance();

    /// <summary>Tells whoever drove past the next gate, once; he may still go back for it.</summary>
    void WatchGate()
    {
        Vector3 gate = gates[next].Transform.Position, way = (gate - (next == 0 ? line : gates[next - 1].Transform).Position).XZPlaneNormalized();
        bool isBeyond = Vector3.Dot(player!.Transform.Position - gate, way) > Beyond;
        if (isBeyond && !hasMissed) message.ShowPenaltyMsg(RLM.Translate("regatta_missed"), MissedFor);
        hasMissed = isBeyond;
    }

    float DistanceFromWay()
    {
        Vector3 from = (next == 0 ? line : gates[next - 1].Transform).Position, way = ((next < gates.Count ? gates[next].Transform : ball.Transform).Position - from) with { Y = 0 }, place = (player!.Transform.Position - from) with { Y = 0 };
        return Vector3.Distance(place, way * Math.Clamp(Vector3.Dot(place, way) / MathF.Max(way.LengthSquared(), 1), 0, 1));
    }

    /// <summary>Whoever has the ball before him wants to know where the net is.</summary>
    void PointPastBall()
    {
        float near = way.objective == goal.Transform ? LosesBall : ReachesBall;
        PointTo((ball.Transform.Position - player!.Transform.Position).XZDistance2() < near * near ? goal.Transform : ball.Transform);
    }

    void PointTo(Transform? place)
    {
        if (place != null && place == way.objective) return;
        way.objective = place;
        Stage.Scenes.FindFirst<MinimapsController>()?.PointToGate(place);
    }

    /// <summary>However a round ends, he reads how far he came.</summary>
    void BreakOff(string why)
    {
        finalPlace.ShowPlace($"{next} / {gates.Count + 1}", RLM.Translate(why));
        Stop();
        running = StartRoutine(StayUntilRead(WhereHeIs(), IsAtWheel ? RestsFor : GlancesFor));
    }

    bool IsHere(Component? car) => car.IsAlive() && (car.Transform.Position - Transform.Position).XZDistance2() < EndsBeyond * EndsBeyond;

    /// <summary>Whoever comes in a car may use the springboard, from wherever he comes.</summary>
    void WelcomeCar()
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || car.Object.Get<RegattaPlayer>() != null) return;
        if (IsHere(car)) car.Object.Add(new RegattaPlayer());
    }

    void Pass(PlayerGameWaypoint gate, IMiniGamePlayer who)
    {
        if (player == null || isAtLine || next >= gates.Count || gate != gates[next])
        {
            gate.RefreshPlayer(who);
            return;
        }
        (next, hasMissed) = (next + 1, false);
        SoundManager.Inst?.PlayAt(gateSound, gate.Transform.Position);
        ShowNext();
    }

    /// <summary>His foot stays on the brake until the lights go out, but he may rev.</summary>
    void LineUp(Quorv_CarController car)
    {
        TidyUp();
        Quorv.Transport(car, line.Position, line.Rotation);
        if (car.Engine is { engineRunning: false, engineStarting: false }) Quorv_InputManager.Instance.StartEngine();
        car.Inputs?.handBrakeForced = true;
        car.Object.Get<CarView>()?.FillBottles(forRace: true);
        (player, isAtLine, arePlacesShown, elapsed, untilPlace, round) = (car.Object.Get<RegattaPlayer>() ?? car.Object.Add(new RegattaPlayer()), true, false, 0, 0, new RegattaRound());
        WorldState.Block(this, EBlocked.Errands);
        wayOut.Active = true;
        if (hasPaid) prize.Zero();
        else prize.ShowTotalReward((int)reward.money, Limit);
        LetOthersStart();
        ShowNext();
        description.ShowTitleAndDescription(RLM.Translate("regatta"), RLM.Translate("regatta_about"), (countdown.lights.Count + 1) * Lights);
        running = StartRoutine(CountDown());
    }

    IEnumerator<Wait> CountDown()
    {
        countdown.Show();
        for (int i = 0; i < countdown.lights.Count; i++)
        {
            yield return Wait.Seconds(Lights);
            countdown.Next();
        }
        countdown.ShowLastAfter(Lights, Go);
    }

    void Go()
    {
        LetGo();
        ShowNext();
        running = StartRoutine(ShowCounter());
    }

    /// <summary>In the place of the lights, once everybody has seen them turn green.</summary>
    IEnumerator<Wait> ShowCounter()
    {
        while (countdown.Object.Active) yield return Wait.Frame;
        display.Active = true;
    }

    void LetGo()
    {
        isAtLine = false;
        if (player.IsAlive()) player.Object.Get<Quorv_CarController>()?.Inputs?.handBrakeForced = false;
    }

    void LetOthersStart()
    {
        List<string> away = RegattaSaves.Of(world.ds).away;
        RegattaRound[] rounds = [.. Known().Where(known => !away.Contains(known.Code)).Select(static known => known.Round)];
        Vector3 start = gates[0].Transform.Position;
        field = new RegattaField(rounds, [.. gates.Select(gate => gate.Transform.Position - start)]);
        cars[0] = player!.Transform.Position;
        for (int i = 0; i < rounds.Length; i++)
        {
            if (i == drivers.Count) drivers.Add(driver.Spawn<RoundDriver>(Object)!);
            drivers[i].Object.Active = true;
            drivers[i].Take(i, rounds[i], start, paints[i % paints.Length], cars.AsSpan(0, i + 1), buoys);
            cars[i + 1] = drivers[i].Transform.Position;
        }
    }

    /// <summary>Nobody drives through anybody: whoever comes later in the list makes room for all before him, and all of them for the player.</summary>
    void ShowOthers(float time, float seconds)
    {
        int count = 0;
        if (Quorv_SceneManager.Instance.activePlayerVehicle is { } own && own.IsAlive())
        {
            cars[count++] = own.Transform.Position;
            if (time > 0)
            {
                // Whoever turns before them is wider than long.
                cars[count++] = own.Transform.PointToWorld(FromMiddle * Vector3.UnitZ);
                cars[count++] = own.Transform.PointToWorld(-FromMiddle * Vector3.UnitZ);
                cars[count++] = ball.Transform.Position;
            }
        }
        foreach (RoundDriver other in drivers)
        {
            if (!other.Object.Active) continue;
            other.Show(time, seconds, cars.AsSpan(0, count), buoys);
            cars[count++] = other.Transform.Position;
        }
    }

    /// <summary>Of how he drives, for the next time.</summary>
    void Remember(float seconds)
    {
        if ((untilPlace -= seconds) > 0) return;
        untilPlace += RegattaRound.SecondsApart;
        round.way.Add(player!.Transform.Position - gates[0].Transform.Position);
    }

    void Touch(CollisionWall buoy, IMiniGamePlayer who)
    {
        if (player == null || Stage.Clock.Seconds < lastTouch + TouchedAgain) return;
        lastTouch = Stage.Clock.Seconds;
        elapsed += Touched;
        message.ShowPenaltyMsg(RLM.TranslateInsert("regatta_touched", $"{Touched:0}"));
        SoundManager.Inst?.PlayAt(touchSound, buoy.Transform.Position);
    }

    void Score(BallTrigger net, SinglePlayerBall scored)
    {
        if (player == null) return;
        if (next < gates.Count)
        {
            // In the net it could not get in any more.
            ReturnBall();
            return;
        }
        times.Add(elapsed);
        times.Sort();
        if (times.Count > Kept) times.RemoveAt(Kept);
        results.SetResults(times);
        scored.BeCaught();
        confetti.Play();
        SoundManager.Inst?.PlayAt(endSound, net.Transform.Position);
        float best = Keep();
        bool isPaid = elapsed <= parSeconds && !hasPaid;
        hasPaid |= isPaid;
        if (isPaid) reward.Give(world);
        var result = new RoundResult(field.PlaceAt(gates.Count, elapsed), elapsed, MathF.Min(best, elapsed), elapsed < best && best < float.MaxValue, isPaid ? reward.money : 0, isPaid || hasPaid ? null : Limit, field.OrderAt(gates.Count, elapsed, RLM.Translate("race_you")));
        Stop();
        (late, last) = (elapsed, field.Last);
        end.Show(result, this, Invite);
        running = StartRoutine(LetOthersFinish());
    }

    /// <summary>His best round drives along from now on, and can be sent to friends. Returns the seconds of the one before.</summary>
    float Keep()
    {
        RegattaSaves saves = RegattaSaves.Of(world.ds);
        float before = saves.own is { } own && RoundCode.Read(own) is { } best ? best.seconds : float.MaxValue;
        if (before <= elapsed) return before;
        round.seconds = elapsed;
        round.name = world.Data.gpd.playerName is { Length: > 0 } name ? name : RLM.Translate("race_you");
        saves.own = RoundCode.Write(round);
        return before;
    }

    /// <summary>Behind him, while he reads how he did.</summary>
    IEnumerator<Wait> LetOthersFinish()
    {
        foreach (RoundDriver other in drivers) other.Object.Active = other.IsUnderWay(late);
        for (; !end.IsOver; late += Stage.Clock.FrameSeconds)
        {
            ShowOthers(late, Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        ClearCourse();
    }

    /// <summary>Whoever stays where it ended may have looked away, so what came of it stays too. On foot he would look past it at everything else.</summary>
    IEnumerator<Wait> StayUntilRead(Vector3 end, float atLeast = 0)
    {
        for (double until = Stage.Clock.Seconds + atLeast; Stage.Clock.Seconds < until || IsAtWheel && (WhereHeIs() - end).XZDistance2() < Near * Near;) yield return Wait.Frame;
        finalPlace.Hide();
    }

    bool IsAtWheel => world.player is not { state.flags.IsInCar: false };

    Vector3 WhereHeIs() => world.player is not { } person ? default : (person is { state.flags.IsInCar: true, car: { } car } ? car.Transform : person.Transform).Position;

    void TidyUp()
    {
        ClearCourse();
        finalPlace.Hide();
    }

    void ClearCourse()
    {
        HideOthers();
        ReturnBall();
    }

    void ReturnBall() => ball.WarpToPosition(ball.startWorldPosition);

    void Stop()
    {
        end.Close();
        if (isAtLine) LetGo();
        running?.Stop();
        if (player.IsAlive()) player.Object.Get<CarView>()?.FillBottles(forRace: false);
        (player, next, running) = (null, 0, null);
        WorldState.LetGo(this);
        wayOut.Active = wayBack.Active = display.Active = false;
        countdown.Hide();
        message.Hide();
        description.HideAll();
        places.Clear();
        HideOthers();
        foreach (PlayerGameWaypoint gate in gates) gate.Reset();
        ShowNext();
    }

    void HideOthers()
    {
        foreach (RoundDriver other in drivers) other.Object.Active = false;
    }

    void ShowNext()
    {
        bool isShown = IsPlaying && !isAtLine;
        for (int i = 0; i < gates.Count; i++) gates[i].SetVisibleActive(isShown && i == next);
        way.player = isShown ? Quorv_SceneManager.Instance.activePlayerVehicle?.Transform : null;
        distance.Object.Active = way.player != null;
        PointTo(!IsPlaying ? null : next < gates.Count ? gates[next].Transform : ball.Transform);
        if (next > 0) progress.UpdateProgressPoints(next, gates.Count + 1);
        else progress.ShowProgressPoints(0, gates.Count + 1);
    }
}
