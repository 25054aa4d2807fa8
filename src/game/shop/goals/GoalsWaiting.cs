namespace Kestrum;

/// <summary>Says in the garage's menu how many goals can be collected.</summary>
[Needs<Label>]
public sealed class GoalsWaiting : Component
{
    [Handed] readonly GameWorld world = null!;

    protected override void OnEnabled()
    {
        int waiting = world.challenges.CountWaiting();
        Object.Get<Label>()!.Text = waiting == 0 ? "" : RLM.TranslateInsert("goals_waiting", $"{waiting}");
    }
}
