namespace Kestrum;

/// <summary>A steering wheel on the screen: it follows the finger round its middle, and turns back when nobody holds it.</summary>
public sealed class Quorv_UI_SteeringWheelController : CanvasComponent, IPointerDown, IPointerUp, IPointerDrag, IEveryFrame
{
    /// <summary>From the middle to the lock.</summary>
    public float steeringWheelMaximumsteerAngle = 270;

    /// <summary>Degrees a second on the way back.</summary>
    public float returnSpeed = 2000;

    /// <summary>So near the middle, in pixels, the slightest move would turn it round.</summary>
    public float steeringWheelCenterDeadZoneRadius = 5;

    bool isPressed;
    float bearing;

    /// <summary>Positive is to the right.</summary>
    [NotAuthored] public float steeringWheelAngle { get; private set; }

    /// <summary>-1 to 1.</summary>
    public float input => steeringWheelAngle / steeringWheelMaximumsteerAngle;

    void IPointerDown.PointerDown(Pointer pointer) => (isPressed, bearing) = (true, BearingOf(pointer.Position) ?? 0);
    void IPointerUp.PointerUp(Pointer pointer) => isPressed = false;
    void IPointerDrag.DragBegins(Pointer pointer) { }
    void IPointerDrag.DragEnds(Pointer pointer) { }

    void IPointerDrag.Drags(Pointer pointer)
    {
        if (BearingOf(pointer.Position) is not { } now) return;
        // Over the top it is the short way round.
        steeringWheelAngle = Math.Clamp(steeringWheelAngle + MathF.IEEERemainder(now - bearing, 360), -steeringWheelMaximumsteerAngle, steeringWheelMaximumsteerAngle);
        bearing = now;
    }

    public void EveryFrame(float seconds)
    {
        if (!isPressed) steeringWheelAngle -= Math.Clamp(steeringWheelAngle, -returnSpeed * seconds, returnSpeed * seconds);
        Transform.LocalAngles = new Vector3(0, 0, -steeringWheelAngle);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        (isPressed, steeringWheelAngle) = (false, 0);
    }

    /// <summary>In degrees from the top, to the right; null in the middle.</summary>
    float? BearingOf(Vector2 finger)
    {
        Vector2 way = finger - Rect.OnScreen.Center;
        return way.Length() > steeringWheelCenterDeadZoneRadius ? MathF.Atan2(way.X, way.Y) * (180 / MathF.PI) : null;
    }
}
