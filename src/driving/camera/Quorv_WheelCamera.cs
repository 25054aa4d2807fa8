namespace Kestrum;

/// <summary>A view along the side of the car, close to a wheel.</summary>
public sealed class Quorv_WheelCamera : Component
{
    public void FixShake() => StartRoutine(CameraShake.Fix(Object));
}
