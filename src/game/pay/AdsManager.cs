namespace Kestrum;

/// <summary>Sponsors do small favors for eight seconds of attention. Three cards wait; a new one comes every few minutes.</summary>
public sealed class AdsManager : Component, IEveryFrame
{
    [Handed] readonly WorldData records = null!;
    [Handed] readonly Happenings happenings = null!;

    /// <summary>At once: the card is there, or there is none. Later: it was read, or sent away too early.</summary>
    public const int CODE_SUCCESS = 0, CODE_FAILED = 1;

    /// <summary>The days the player has been here; sponsors come sooner with each.</summary>
    public static int AdsDaysMode;
    public static float AdBreakDelaySeconds;

    public SponsorCard card = null!;
    public int mostWaiting = 3;
    public float newCardSeconds = 360, cardSeconds = 8;

    float untilNext;

    public static AdsManager? instance { get; private set; }

    /// <summary>Whoever else wants to send one waits a while.</summary>
    public static event Action? CardShown;

    public int Waiting { get; private set; }

    public bool IsAdPlaying => card.IsShown;

    /// <summary>Shows a card and tells how it went.</summary>
    /// <returns>Only with <see cref="CODE_SUCCESS"/> it ever calls back, and then once.</returns>
    public int PlayReward(string placement, Action<int> callback)
    {
        if (Waiting == 0 || card.IsShown) return CODE_FAILED;
        if (Waiting == mostWaiting) untilNext = newCardSeconds;
        Waiting--;
        Clog.Log($"[Sponsors] {placement}");
        happenings.Note("rewarded_watch_started", new() { ["placement"] = placement });
        CardShown?.Invoke();
        card.Show(cardSeconds, wasRead =>
        {
            if (wasRead) records.statsData.adsWatched++;
            else Waiting = Math.Min(Waiting + 1, mostWaiting); // he has not said his piece yet
            callback(wasRead ? CODE_SUCCESS : CODE_FAILED);
        });
        return CODE_SUCCESS;
    }

    public void EveryFrame(float seconds)
    {
        if (Waiting == mostWaiting || (untilNext -= Stage.Clock.RealFrameSeconds) > 0) return;
        Waiting++;
        untilNext = newCardSeconds;
    }

    protected override void OnCreated() => (instance, Waiting) = (this, mostWaiting);

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }
}
