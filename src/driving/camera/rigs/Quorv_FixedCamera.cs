namespace Kestrum;

/// <summary>Stands at the roadside and turns after the car. Once that is far away, it waits further down the road.</summary>
public sealed class Quorv_FixedCamera : Quorv_Singleton<Quorv_FixedCamera>, ILateFrame
{
    const float NearFOV = 70, Aside = 15, FromWall = 5, LeastRoom = 9;
    const float AboveGround = 0.7f, Elbowroom = 0.4f, HighestRoof = 12;

    readonly Collider[] touching = new Collider[1];

    public float maxDistance = 50;
    public float minimumFOV = 20, maximumFOV = 60;
    [NotAuthored] public float distance;

    /// <summary>A little ahead of the car, so that it drives into the picture.</summary>
    [NotAuthored] public Vector3 targetPosition;

    /// <summary>Somebody looks through it.</summary>
    [NotAuthored] public bool canTrackNow;

    // It comes with a view, but must not move with it.
    protected override void OnStarted() => Object.SetParent(null);

    public void LateFrame(float seconds)
    {
        if (!canTrackNow || View is not { cameraTarget: { playerVehicle: { } car } target } view) return;
        distance = Vector3.Distance(Transform.Position, target.Middle);
        if (distance > maxDistance || IsAboutToBeRunOver(car)) ChangePosition();
        float widest = distance > maxDistance / 10 ? maximumFOV : NearFOV;
        view.targetFieldOfView = float.Lerp(widest, minimumFOV, Math.Clamp(1.5f * distance / maxDistance, 0, 1));

        float speed = view.EvenSpeed;
        targetPosition = target.Middle + car.Transform.Forward * (speed * 0.05f);
        Vector3 next = Transform.Position + Transform.DirectionToWorld(car.Transform.Forward * (-speed / 50 * seconds));
        if (Stage.Physics.OverlapSphere(next, Elbowroom, AllBut(car), touching) == 0) Transform.Position = next;
        LookAt(targetPosition);
    }

    /// <summary>It may have waited where the car stood at home.</summary>
    public void Begin(bool isSeenThrough)
    {
        canTrackNow = isSeenThrough;
        if (isSeenThrough && IsBelowRoof(Transform.Position)) ChangePosition();
        LateFrame(0);
    }

    /// <summary>Further along the way of the car, on one side or the other; rather behind it than in a house.</summary>
    public void ChangePosition()
    {
        if (!canTrackNow || View is not { cameraTarget: { playerVehicle: { } car } target }) return;
        float turn = (Random.Shared.NextSingle() * 2 - 1) * Aside;
        Vector3 from = target.Middle, way = Vector3.Transform(car.Transform.Forward, Quaternion.CreateFromAxisAngle(car.Transform.Up, turn * (MathF.PI / 180)));
        Vector3 ahead = PlaceAlong(way, from, turn, AllBut(car));
        if (IsBelowRoof(ahead) && PlaceAlong(-way, from, turn, AllBut(car)) is var behind && !IsBelowRoof(behind)) ahead = behind;
        Transform.Position = ahead;
        distance = Vector3.Distance(ahead, from);
        LookAt(from);
    }

    Vector3 PlaceAlong(Vector3 way, Vector3 from, float turn, HitFilter notTheCar)
    {
        bool isBlocked = Stage.Physics.Ray(from, way, maxDistance, notTheCar, out Hit hit);
        // With its nose at a wall, the car is only to be seen from behind.
        if (isBlocked && hit.Distance < LeastRoom) isBlocked = Stage.Physics.Ray(from, way = -way, maxDistance, notTheCar, out hit);
        Vector3 place = from + new Vector3(0, Math.Clamp(turn, 0, 5), 0) + way * (maxDistance * 0.9f);
        // Between two walls there is less room.
        if (isBlocked) place = hit.Point + Vector3.Normalize(from + new Vector3(0, Math.Clamp(turn, 0.5f, 5), 0) - hit.Point) * MathF.Min(FromWall, hit.Distance / 2);
        // Where the road climbs, that may be close to the ground or below it.
        return Stage.Physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 1 + AboveGround, notTheCar, out Hit ground) ? ground.Point + new Vector3(0, AboveGround, 0) : place;
    }

    bool IsBelowRoof(Vector3 place) => Stage.Physics.Ray(place, Vector3.UnitY, HighestRoof, new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground), WithTriggers: false), out _);

    // The view looks through it later in the frame.
    public override int FrameOrder => 4_000;

    static Quorv_Camera? View => Quorv_SceneManager.Instance.activePlayerCamera is { cameraTarget.playerVehicle: { } car } view && view.IsAlive() && car.IsAlive() ? view : null;

    static HitFilter AllBut(Quorv_CarController car) => new(LayerMask.All, WithTriggers: false, Except: car.Object);

    /// <summary>Low in the lane, with the bumper two metres away.</summary>
    bool IsAboutToBeRunOver(Quorv_CarController car)
    {
        Vector3 seen = car.Transform.PointToLocal(Transform.Position);
        return MathF.Abs(seen.X) < 1.4f && MathF.Abs(seen.Z) < 4 && seen.Y < 2.5f;
    }

    void LookAt(Vector3 place) => Transform.Rotation = Angles.LookAlong(place - Transform.Position);
}
