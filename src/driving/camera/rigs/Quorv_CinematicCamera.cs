namespace Kestrum;

/// <summary>Drives ahead of the car and looks back at it, as if from another one.</summary>
public sealed class Quorv_CinematicCamera : Quorv_Singleton<Quorv_CinematicCamera>, IEveryFrame
{
    const float Ahead = 10, TurnsAfter = 3;

    /// <summary>Before a house there is less room: in km/h, meters from its lamps and signs, and from the car.</summary>
    const float Stands = 5, FromWall = 2, Nearest = 5, ComesNearer = 3;

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground);

    float ahead = Ahead;

    /// <summary>Where on it the camera sits.</summary>
    [NotAuthored] public SceneObject pivot = null!;
    public float targetFOV = 60;
    [NotAuthored] public Vector3 targetPosition;

    protected override void OnCreated() => pivot = Object.FindBelow("Pivot") ?? Object.AddChild("Pivot");

    // It comes with a view, but must not move with it.
    protected override void OnStarted() => Object.SetParent(null);

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerCamera?.cameraTarget.playerVehicle is not { } car || !car.IsAlive()) return;
        Vector3 own = Transform.WorldAngles;
        Quaternion back = Angles.ToRotation(own with { Y = car.Transform.WorldAngles.Y + 180 });
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, back, MathF.Min(seconds * TurnsAfter, 1));
        // On the way each pole would make it jump.
        bool isBeforeWall = MathF.Abs(car.speed) < Stands & Stage.Physics.Ray(car.Transform.Position + Vector3.UnitY, -Transform.Forward, Ahead + FromWall, new HitFilter(walls, WithTriggers: false, Except: car.Object), out Hit wall);
        ahead = Smooth.Ease(ahead, isBeforeWall ? MathF.Max(wall.Distance - FromWall, Nearest) : Ahead, ComesNearer, seconds);
        Transform.Position = targetPosition = car.Transform.Position - Transform.Forward * ahead;
    }
}
