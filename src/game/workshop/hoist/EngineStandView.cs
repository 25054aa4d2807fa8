namespace Kestrum;

/// <summary>Holds an engine while it is built, and turns it.</summary>
public sealed class EngineStandView : Usable
{
    const float QuarterTurn = 90, BackSeconds = 0.4f;

    [Handed] readonly IWithSounds world = null!;

    /// <summary>In degrees a second.</summary>
    public float rotationSpeed = 45;
    public Transform attachmentPoint = null!, engineHoistPoint = null!;

    /// <summary>What turns, with its axis in its own space.</summary>
    public Transform rotationElement = null!;
    public Vector3 axis = Vector3.UnitZ;

    Routine? _routine;

    public override bool CatchesThings => true;

    public override void Use(PlayerController player) => player.world.assemblingScene?.standSystem?.RotateEngineStand();

    public void RotateAttachmentPoint()
    {
        if (_routine is not { IsRunning: true }) _routine = StartRoutine(Turn());
    }

    /// <summary>Where the engine hangs once it is turned back upright.</summary>
    public Vector3 UprightPlace => rotationElement.Object.Parent!.Transform.PointToWorld(rotationElement.LocalPosition + attachmentPoint.LocalPosition);

    /// <summary>A hook can only take it that way.</summary>
    public IEnumerator<Wait> TurnUpright()
    {
        _routine?.Stop();
        if (Quaternion.Dot(rotationElement.LocalRotation, Quaternion.Identity) is > 0.9999f or < -0.9999f) yield break;
        rotationElement.TurnLocallyTo(Vector3.Zero, BackSeconds);
        yield return Wait.Seconds(BackSeconds);
    }

    public void ResetRotation()
    {
        _routine?.Stop();
        rotationElement.LocalRotation = Quaternion.Identity;
    }

    IEnumerator<Wait> Turn()
    {
        Quaternion start = rotationElement.LocalRotation;
        PlayingSound? motor = world.asmSounds?.PlayStandTurning(Transform.Position);
        for (float angle = 0; angle < QuarterTurn;)
        {
            angle = Math.Min(angle + rotationSpeed * Stage.Clock.FrameSeconds, QuarterTurn);
            rotationElement.LocalRotation = start * Quaternion.CreateFromAxisAngle(axis, angle * MathF.PI / 180);
            yield return Wait.Frame;
        }
        motor?.Stop();
    }
}
