namespace Kestrum;

/// <summary>What somebody has towed for a job still stands there the next day, until the job comes round.</summary>
public sealed class StaysTowed : Component, IEveryFrame
{
    const float Above = 4; // metres

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    /// <summary>The job.</summary>
    public string questId = "";

    /// <summary>Beside the way to where it was wanted.</summary>
    public Vector3 place, angles;

    [Handed] readonly IWithQuests quests = null!;

    /// <summary>Jobs are known a moment later than places.</summary>
    public void EveryFrame(float seconds)
    {
        if (quests.questSystem?.GetQuestSave(questId) is not { } job) return;
        if (job.status is EQuestStatus.ReadyToSubmit or EQuestStatus.Completed && Stage.Physics.Ray(place + Above * Vector3.UnitY, -Vector3.UnitY, 2 * Above, ground, out Hit hit))
            Object.Get<Body>()!.Warp(hit.Point, Angles.ToRotation(angles));
        Enabled = false;
    }
}
