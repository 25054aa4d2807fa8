namespace Kestrum;

/// <summary>Leads through the current step, and marks who has a job to give or waits for one to be done.</summary>
public sealed class QuestPinsUI : CanvasComponent, ILateFrame
{
    const float AboveFeet = 1.95f;

    [Authored] QuestPin next = null!;
    [Authored] Dictionary<EObjective, Sprite> icons = [];

    readonly List<ClearOfMarkers> panels = [];

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void LateFrame(float seconds)
    {
        if (GameWorld.Self.questSystem is not { } quests || Stage.Drawing.Camera is not { } camera) return;
        if (!WorldState.IsDialogue && quests is { pathTargetPoint1: { } target, trackedObjective: { } objective } && target.Object.IsAlive())
            next.Show(camera, panels, target.Position + Vector3.UnitY * AboveFeet, icons[objective.objective], "", waitsAtBorder: true);
        else next.Hide();
    }

    protected override void OnStarted() => Stage.Scenes.FindAll(panels, includeInactive: true);
}
