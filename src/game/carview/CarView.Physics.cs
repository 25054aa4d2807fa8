namespace Kestrum;

/// <summary>Whether the car stands by its own weight or is held by something.</summary>
public sealed partial class CarView
{
    public void EnablePhysics() => SetPhysics(Motion.Dynamic);
    public void DisablePhysics() => SetPhysics(Motion.Kinematic);

    void SetPhysics(Motion motion)
    {
        if (Object.Get<Body>() is not { } body) return;
        (body.Motion, body.Interpolates) = (motion, motion == Motion.Dynamic);
    }
}
