namespace Kestrum;

/// <summary>Sponsors do small favors for a moment of attention. Three cards wait; a new one comes a few times an hour, so that nobody thinks of them at every reward.</summary>
public sealed class AdsManager : Component
{
    [Handed] readonly IWithSaves world = null!;
    [Handed] readonly Happenings happenings = null!;

    /// <summary>At once: the card is there, or there is none. Later: it was read, or sent away too early.</summary>
    public const int CODE_SUCCESS = 0, CODE_FAILED = 1;

    /// <summary>The days the player has been here; sponsors come sooner with each.</summary>
    public static int AdsDaysMode;
    public static float AdBreakDelaySeconds;

    public SponsorCard card = null!;
    public int mostWaiting = 3;
    public float newCardSeconds = 900, cardSeconds = 3.5f, awaySeconds = 3600;

    public static AdsManager? instance { get; private set; }

    /// <summary>Whoever else wants to send one waits a while.</summary>
    public static event Action? CardShown;

    public int Waiting => mostWaiting - (int)Math.Ceiling(UntilAllAreBack / newCardSeconds);

    /// <summary>None of them offers anything by himself. A clock that was ahead keeps nobody away for years.</summary>
    public bool IsAway => (Promises.awayUntil.GetDateTime() - Stage.Clock.LocalTime).TotalSeconds is var left && left > 0 && left <= awaySeconds;

    public bool AllHaveTime => Waiting == mostWaiting;
    public bool OneHasTime => Waiting > 0 && !card.IsShown;

    /// <summary>They are on their way while the game is closed, too, but no sooner for that.</summary>
    double UntilAllAreBack
    {
        get => Math.Clamp((Promises.allBack.GetDateTime() - Stage.Clock.LocalTime).TotalSeconds, 0, mostWaiting * newCardSeconds);
        set => Promises.allBack = new DateTimeData(Stage.Clock.LocalTime.AddSeconds(value));
    }

    SponsorPromises Promises => world.ds.GetOrLoad<SponsorPromises>();

    /// <summary>He comes, and the next one takes his time.</summary>
    public bool TryCall()
    {
        if (!OneHasTime) return false;
        UntilAllAreBack += newCardSeconds;
        return true;
    }

    /// <summary>Shows a card and tells how it went.</summary>
    /// <returns>Only with <see cref="CODE_SUCCESS"/> it ever calls back, and then once.</returns>
    public int PlayReward(string placement, Action<int> callback)
    {
        if (!TryCall()) return CODE_FAILED;
        Clog.Log($"[Sponsors] {placement}");
        happenings.Note("rewarded_watch_started", new() { ["placement"] = placement });
        CardShown?.Invoke();
        card.Show(cardSeconds, wasRead =>
        {
            StayAway();
            if (wasRead) world.Data.statsData.adsWatched++;
            else UntilAllAreBack -= newCardSeconds; // he has not said his piece yet
            callback(wasRead ? CODE_SUCCESS : CODE_FAILED);
        });
        return CODE_SUCCESS;
    }

    public void StayAway() => Promises.awayUntil = new DateTimeData(Stage.Clock.LocalTime.AddSeconds(awaySeconds));

    /// <summary>The player has turned to them himself.</summary>
    public void ComeBack() => Promises.awayUntil = new DateTimeData();

    /// <summary>His line, as somebody would say it who has him pay for what the player gets.</summary>
    public void Mention(string placement)
    {
        if (!TryCall()) return;
        Clog.Log($"[Sponsors] {placement}");
        PlayerMessages.Self?.Print(new PrintMsgArgs(card.NextLine(), 3, 1) { isSpoken = true });
    }

    protected override void OnCreated() => instance = this;

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }
}
