namespace Kestrum;

/// <summary>Sponsors do small favors for eight seconds of attention. Three cards wait; a new one comes every few minutes.</summary>
public sealed class AdsManager : Component, IEveryFrame
{
    public const int Started = 0, NoneLeft = 1;

    /// <summary>The days the player has been here; sponsors come sooner with each.</summary>
    public static int AdsDaysMode;
    public static float AdBreakDelaySeconds;

    public SponsorCard card = null!;
    public int mostWaiting = 3;
    public float newCardSeconds = 360, cardSeconds = 8;

    float untilNext;

    public static AdsManager? instance { get; private set; }
    public int Waiting { get; private set; }

    /// <summary>Shows a card and does the favor when it has been read.</summary>
    /// <returns><see cref="Started"/> or <see cref="NoneLeft"/>; only the first one ever calls back.</returns>
    public int PlayReward(string placement, Action<int> callback)
    {
        if (Waiting == 0 || card.IsShown) return NoneLeft;
        if (Waiting == mostWaiting) untilNext = newCardSeconds;
        Waiting--;
        Clog.Log($"[Sponsors] {placement}");
        card.Show(cardSeconds, () => callback(Started));
        return Started;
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
