namespace Kestrum;

/// <summary>Asks the player once how he likes it here, at home and in a quiet moment. Only who has an account: nobody else's answer would reach anybody.</summary>
public sealed class PeriodicRateUsOffer : Component, IEveryFrame
{
    const float CheckDelay = 15;

    [Authored] RateUsWindow window = null!;

    float timeLeft = CheckDelay;

    [Handed] readonly GameWorld world = null!;

    /// <summary>For the impatient who build the game.</summary>
    public void MakeOffer() => window.Show(world);

    void IEveryFrame.EveryFrame(float seconds)
    {
        if ((timeLeft -= Stage.Clock.RealFrameSeconds) > 0) return;
        timeLeft = CheckDelay;
        if (world?.gameInit is not { HasAdBreaks: true } || WorldState.UIInputBlocked || world.sm?.GetCurrentState is not StateGarageMenu || Stage.Clock.TimeScale == 0) return;
        if (world.cloudSaveSystem is { CurrentSignInMode: not ESignInStatus.Not, MustChoose: false } && world.ds.GetOrLoad<RateUsData>().IsTimeToAsk()) MakeOffer();
    }
}
