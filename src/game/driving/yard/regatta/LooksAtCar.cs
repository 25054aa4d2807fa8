namespace Kestrum;

/// <summary>Stands where it is and turns after the car that the player drives, as near as one wants to see it.</summary>
[Needs<VirtualCamera>]
public sealed class LooksAtCar : Component, ILateFrame
{
    static readonly Vector3 middle = new(0, 0.7f, 0); // of a car, in metres

    /// <summary>Metres that are seen above the car's middle, and below.</summary>
    public float shows = 3;

    VirtualCamera lens = null!;

    // After the car that it looks at.
    public override int FrameOrder => 5_200;

    protected override void OnCreated() => lens = Object.Get<VirtualCamera>()!;

    // Its first picture may be taken before that.
    protected override void OnEnabled() => LateFrame(0);

    public void LateFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        Vector3 way = car.VisibleRoot.Transform.Position + middle - Transform.Position;
        Transform.Rotation = Angles.LookAlong(way);
        lens.FieldOfView = Math.Clamp(2 * MathF.Atan(shows / way.Length()) * 180 / MathF.PI, 10, 55);
    }
}
