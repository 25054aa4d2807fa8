namespace Kestrum;

/// <summary>Says in the garage's menu how many goals can be collected.</summary>
[Needs<Label>]
public sealed class GoalsWaiting : Component
{
    protected override void OnEnabled()
    {
        if (GameWorld.Self is not { } world) return;
        int waiting = world.challenges.CountWaiting();
        Object.Get<Label>()!.Text = waiting == 0 ? "" : RLM.TranslateInsert("goals_waiting", $"{waiting}");
    }
}
