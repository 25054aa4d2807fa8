namespace Kestrum;

/// <summary>Says in the garage's menu which gift lies at the door.</summary>
[Needs<Label>]
public sealed class GiftsWaiting : Component
{
    [Handed] readonly GameWorld world = null!;

    protected override void OnEnabled()
    {
        world.dailyRewards.CheckIfAnyRewardsUnlocked();
        int waiting = world.dailyRewards.NextWaiting;
        Object.Get<Label>()!.Text = waiting < 0 ? "" : RLM.TranslateInsert("gifts_waiting", $"{waiting + 1}");
    }
}
