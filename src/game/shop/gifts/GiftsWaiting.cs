namespace Kestrum;

/// <summary>The garage's menu leads to the door while something lies there.</summary>
public sealed class GiftsWaiting : Component, IEveryFrame
{
    const float BetweenLooks = 0.5f;

    [Handed] readonly GameWorld world = null!;
    [Authored] SceneObject way = null!;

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
        way.Active = world.dailyRewards.NextWaiting >= 0;
    }
}
