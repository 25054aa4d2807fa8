namespace Kestrum;

/// <summary>Hangs on a steering wheel and tells where the hands lie on it.</summary>
public sealed class SteeringWheelHandsTarget : Component
{
    public Transform leftTarget = null!, rightTarget = null!;
}
