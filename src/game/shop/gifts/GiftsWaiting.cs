namespace Kestrum;

/// <summary>Says in the garage's menu that something lies at the door.</summary>
[Needs<Label>]
public sealed class GiftsWaiting : Component
{
    [Handed] readonly GameWorld world = null!;

    protected override void OnEnabled()
    {
        world.dailyRewards.CheckIfAnyRewardsUnlocked();
        Object.Get<Label>()!.Text = world.dailyRewards.NextWaiting < 0 ? "" : RLM.Translate("gifts_waiting");
    }
}
