namespace Kestrum;

/// <summary>Holds an engine while it is built, and turns it.</summary>
public sealed class EngineStandView : Entity
{
    const float QuarterTurn = 90;

    /// <summary>In degrees a second.</summary>
    public float rotationSpeed = 45;
    public Transform attachmentPoint = null!, engineHoistPoint = null!;

    /// <summary>What turns, with its axis in its own space.</summary>
    public Transform rotationElement = null!;
    public Vector3 axis = Vector3.UnitZ;

    Routine? _routine;

    public void RotateAttachmentPoint()
    {
        if (_routine is not { IsRunning: true }) _routine = StartRoutine(Turn());
    }

    public void ResetRotation()
    {
        _routine?.Stop();
        rotationElement.LocalRotation = Quaternion.Identity;
    }

    IEnumerator<Wait> Turn()
    {
        Quaternion start = rotationElement.LocalRotation;
        for (float angle = 0; angle < QuarterTurn;)
        {
            angle = Math.Min(angle + rotationSpeed * Stage.Clock.FrameSeconds, QuarterTurn);
            rotationElement.LocalRotation = start * Quaternion.CreateFromAxisAngle(axis, angle * MathF.PI / 180);
            yield return Wait.Frame;
        }
    }
}
