namespace Kestrum;

/// <summary>A toy that hangs swings with the car: back when it speeds up, outward in a bend.</summary>
public sealed class CarToyForce : Component, ILateFrame
{
    const float Gravity = 9.81f, Damping = 1.4f, Calm = 12, MostDegrees = 38, LongestFrame = 0.03f;

    /// <summary>From the hook to the weight, in meters.</summary>
    public float length = 0.09f;

    Vector3 place, speed, push;
    Vector2 angle, turning; // forward and aside, in radians
    bool isKnown;

    /// <summary>After the car has moved.</summary>
    public override int FrameOrder => 20;

    public void LateFrame(float seconds)
    {
        if (seconds <= 0 || Object.Parent is not { } hook) return;
        Vector3 now = hook.Transform.Position, velocity = isKnown ? (now - place) / seconds : default;
        Vector3 force = isKnown ? (velocity - speed) / seconds : default;
        (place, speed, isKnown) = (now, velocity, true);
        // What a car does in a single frame is mostly the unevenness of frames.
        push += (hook.Transform.DirectionToLocal(force) - push) * MathF.Min(Calm * seconds, 1);
        Swing(MathF.Min(seconds, LongestFrame));
        Transform.LocalAngles = new Vector3(angle.X, 0, angle.Y) * (180 / MathF.PI);
    }

    protected override void OnDisabled() => (isKnown, angle, turning, push) = (false, default, default, default);

    void Swing(float seconds)
    {
        Vector2 pull = new Vector2(push.Z, -push.X) / length - angle * (Gravity / length);
        turning += (pull - turning * Damping) * seconds;
        angle = Vector2.Clamp(angle + turning * seconds, new Vector2(-MostDegrees * MathF.PI / 180), new Vector2(MostDegrees * MathF.PI / 180));
    }
}
