namespace Kestrum;

/// <summary>What needs a word from its screen before it shows anything.</summary>
public sealed class ControlsPage : Component
{
    [Authored] FilterSelector filters = null!;
    [Authored] RewardLine rewards = null!;
    [Authored] MyButton fit = null!;
    [Authored] LockableMenuBtn locked = null!;

    protected override void OnStarted()
    {
        filters.Init();
        locked.SetLocked(true);
        rewards.SetProgress(0.42f);
        fit.AddMainCallback(() => rewards.SetProgress(0.7f));
    }
}
