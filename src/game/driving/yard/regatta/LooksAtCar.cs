namespace Kestrum;

/// <summary>Stands where it is and turns after the car that the player drives, as near as one wants to see it.</summary>
[Needs<VirtualCamera>]
public sealed class LooksAtCar : Component, ILateFrame
{
    static readonly Vector3 middle = new(0, 0.7f, 0); // of a car, in metres

    /// <summary>Metres that are seen above the car's middle, and below.</summary>
    public float shows = 3;

    /// <summary>What is to be seen with it, as long as it is near.</summary>
    public Transform? beside;

    const float Wide = 16f / 9, Farthest = 14, Margin = 2, Widest = 62; // of the picture; metres, metres, degrees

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
        float half = MathF.Atan(shows / way.Length());
        if (beside.IsAlive() && Vector3.Distance(beside.Position, car.Transform.Position) < Farthest)
        {
            Vector3 toCar = Vector3.Normalize(way), other = beside.Position - Transform.Position, toOther = Vector3.Normalize(other);
            float between = MathF.Acos(Math.Clamp(Vector3.Dot(toCar, toOther), -1, 1)) / 2 + MathF.Atan(Margin / MathF.Min(way.Length(), other.Length()));
            (way, half) = (toCar + toOther, MathF.Max(half, MathF.Atan(MathF.Tan(MathF.Min(between, 1)) / Wide)));
        }
        Transform.Rotation = Angles.LookAlong(way);
        lens.FieldOfView = Math.Clamp(2 * half * 180 / MathF.PI, 10, Widest);
    }
}
