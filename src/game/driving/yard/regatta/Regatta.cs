namespace Kestrum;

/// <summary>
/// The town's regatta, without water: through the gates, off the trampoline, and the ball into the net. It begins when a
/// car drives through the first gate, and is over when it has gone elsewhere.
/// </summary>
public sealed class Regatta : Component, IEveryFrame, ITimeProvider
{
    const float ReadFor = 6, EndsBeyond = 170, RestsFor = 5;
    const int Kept = 3;

    readonly List<float> times = [];
    RegattaPlayer? player;
    float elapsed;
    int next;
    bool isResting;

    /// <summary>In their order.</summary>
    public List<PlayerGameWaypoint> gates = [];
    public SinglePlayerBall ball = null!;
    public BallTrigger goal = null!;
    public Particles confetti = null!;
    public ResultsPanel results = null!;
    public SceneObject display = null!;
    public GameDescription description = null!;
    public WidgetTimer timer = null!;
    public WidgetProgress progress = null!;
    public SoundID gateSound = null!, endSound = null!;

    /// <summary>Who is faster than this gets something for it, once a visit.</summary>
    public float parSeconds = 75;
    public Reward reward = new();

    bool hasPaid;

    public float GetTimeSec() => elapsed;
    public bool IsStopped() => player == null;

    protected override void OnStarted()
    {
        foreach (PlayerGameWaypoint gate in gates) gate.OnPlayerEntered += Pass;
        goal.OnBallEntered += Score;
        timer.SetTimer(this);
        results.SetResults(times);
        Stop();
    }

    public void EveryFrame(float seconds)
    {
        if (player == null)
        {
            WelcomeCar();
            return;
        }
        elapsed += seconds;
        if (!player.IsAlive() || !player.HasAuthority || (player.Transform.Position - Transform.Position).XZDistance2() > EndsBeyond * EndsBeyond) Stop();
    }

    /// <summary>Whoever comes near in a car may take part.</summary>
    void WelcomeCar()
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || car.Object.Get<RegattaPlayer>() != null) return;
        if ((car.Transform.Position - gates[0].Transform.Position).XZDistance2() < 60 * 60) car.Object.Add(new RegattaPlayer());
    }

    void Pass(PlayerGameWaypoint gate, IMiniGamePlayer who)
    {
        if (gate != gates[next] || isResting)
        {
            gate.RefreshPlayer(who);
            return;
        }
        if (next == 0) Begin((RegattaPlayer)who);
        next++;
        SoundManager.Inst?.PlayAt(gateSound, gate.Transform.Position);
        ShowNext();
    }

    void Begin(RegattaPlayer who)
    {
        (player, elapsed) = (who, 0);
        display.Active = true;
        description.ShowTitleAndDescription(RLM.Translate("regatta"), RLM.Translate("regatta_about"), ReadFor);
        ball.WarpToPosition(ball.startWorldPosition);
    }

    void Score(BallTrigger net, SinglePlayerBall scored)
    {
        if (player == null || next < gates.Count) return;
        times.Add(elapsed);
        times.Sort();
        if (times.Count > Kept) times.RemoveAt(Kept);
        results.SetResults(times);
        confetti.Play();
        SoundManager.Inst?.PlayAt(endSound, net.Transform.Position);
        bool isPaid = elapsed <= parSeconds && !hasPaid;
        hasPaid |= isPaid;
        string time = $"{(int)elapsed / 60}:{elapsed % 60:00.00}";
        News.TellText(isPaid ? $"{time}  {reward.Give(GameWorld.Self).Text}" : time);
        StartRoutine(Rest());
    }

    IEnumerator<Wait> Rest()
    {
        isResting = true;
        Stop();
        yield return Wait.Seconds(RestsFor);
        ball.WarpToPosition(ball.startWorldPosition);
        isResting = false;
    }

    void Stop()
    {
        (player, next) = (null, 0);
        description.HideAll();
        display.Active = false;
        foreach (PlayerGameWaypoint gate in gates) gate.Reset();
        ShowNext();
    }

    void ShowNext()
    {
        for (int i = 0; i < gates.Count; i++) gates[i].SetVisibleActive(i == next);
        progress.ShowProgressPoints(next, gates.Count + 1);
    }
}
