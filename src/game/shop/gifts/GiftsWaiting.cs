/*
 * Looks every half second, and at once when enabled, whether a gift waits, and shows or hides the
 * note. Each look also lets the manager unlock a new day's gift.
 */
namespace Kestrum;

/// <summary>The garage's menu tells when something lies at the door.</summary>
public sealed class GiftsWaiting : Component, IEveryFrame
{
    const float BetweenLooks = 0.5f;

    [Handed] readonly GameWorld world = null!;
    [Authored] SceneObject note = null!;

    float untilLook;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) <= 0) Look();
    }

    protected override void OnEnabled() => Look();

    void Look()
    {
        untilLook = BetweenLooks;
        world.dailyRewards.CheckIfAnyRewardsUnlocked();
        note.Active = world.dailyRewards.NextWaiting >= 0;
    }
}
