/*
 * Turns an object steadily about one local axis. Each frame adds to the angle kept in _angle, and
 * Turn writes it into the rotation, leaving the other two angles as they are read. Stopping only
 * disables the component, so it resumes from the same angle.
 */
namespace Kestrum;

/// <summary>Turns about one of its axes for as long as it may.</summary>
public sealed class SpinningProp : Component, IEveryFrame
{
    /// <summary>Degrees a second.</summary>
    public float moveSpeed = 60;
    public float startAngle;
    public Axes axis = Axes.TurnX;

    float _angle;

    public void StopMoving() => Enabled = false;
    public void ResumeMoving() => Enabled = true;

    protected override void OnStarted() => Turn(startAngle);
    public void EveryFrame(float seconds) => Turn(_angle + moveSpeed * seconds);

    void Turn(float angle)
    {
        // Keeps the number small however long it turns: 350 and 15 more give 5. A negative speed
        // runs from 0 down towards -360.
        _angle = angle % 360;
        Vector3 angles = Angles.Of(Transform.LocalRotation);
        if (axis == Axes.TurnX) angles.X = _angle;
        else if (axis == Axes.TurnY) angles.Y = _angle;
        else if (axis == Axes.TurnZ) angles.Z = _angle;
        Transform.LocalRotation = Angles.ToRotation(angles);
    }
}
