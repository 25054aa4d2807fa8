namespace Kestrum;

/// <summary>
/// The end of a car, or of a trailer's drawbar, where the two are hitched. The car's one notices a trailer behind it that
/// looks the same way, and pulls it up for a driver who wants that.
/// </summary>
public sealed class Quorv_TrailerAttacher : Component, ITriggerEnter, ITriggerExit
{
    const float LooksAlong = 0.7f; // 45 degrees
    const float Touches = 0.01f, Straight = 0.9995f;
    const float FirstSpeed = 0.5f, FastestPull = 8, PullGrows = 1.5f; // in metres a second
    const float TurnsBy = 35 * MathF.PI / 180;

    /// <summary>Metres between the two within which they can be hitched.</summary>
    public float attachDistance = 3.8f;

    /// <summary>Shines on both while they are near each other.</summary>
    public Template? orb;

    SceneObject? ownOrb, otherOrb;
    float pace;
    bool isFar;

    [NotAuthored] public Quorv_TrailerAttacher? attachedAttacher { get; private set; }

    /// <summary>The one it has met, hitched or not.</summary>
    public Quorv_TruckTrailer? attachedTrailer => attachedAttacher.IsAlive() ? attachedAttacher.Trailer : null;

    /// <summary>None for a car's.</summary>
    public Quorv_TruckTrailer? Trailer => field ??= Object.GetUpwards<Quorv_TruckTrailer>();

    /// <summary>Until they touch, or the car moves off.</summary>
    [NotAuthored] public bool isTryingToAttach { get; set; }

    /// <summary>One press would do it.</summary>
    [NotAuthored] public bool IsTrailerNearby { get; private set; }

    public bool IsTrailerAttached => attachedTrailer is { attached: true };

    public void TriggerEnter(Collider other)
    {
        if (Trailer != null || IsTrailerAttached || other.Object.Get<Quorv_TrailerAttacher>() is not { Trailer: { attached: false } } met) return;
        StopWatching();
        (attachedAttacher, isFar) = (met, true);
        DistanceMonitor.Instance.Subscribe(Transform, met.Transform, attachDistance, OnDistanceThresholdReached, ifInside: false);
    }

    public void TriggerExit(Collider other)
    {
        if (attachedAttacher == null || IsTrailerAttached || other.Object.Get<Quorv_TrailerAttacher>() != attachedAttacher) return;
        StopWatching();
        attachedAttacher = null;
        StopTowing();
        SetNearby(false);
    }

    public void StopTowing() => (isTryingToAttach, pace) = (false, 0);

    public void Detach()
    {
        attachedTrailer?.DetachTrailer();
        StopTowing();
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        if (attachedTrailer is not { attached: false } trailer)
        {
            SetNearby(false);
            return;
        }
        SetNearby(!isFar && Vector3.Dot(car.Transform.Forward, trailer.Transform.Forward) > LooksAlong);
        if (!isTryingToAttach) return;
        if (!IsTrailerNearby) StopTowing();
        else Pull(car, trailer, seconds);
    }

    /// <summary>The drawbar comes to the car and turns into line with it.</summary>
    void Pull(Quorv_CarController car, Quorv_TruckTrailer trailer, float seconds)
    {
        pace = Math.Clamp(pace + PullGrows * seconds, FirstSpeed, FastestPull);
        Vector3 ahead = Vector3.Normalize(car.Transform.Forward.XZPlane()), now = Vector3.Normalize(trailer.Transform.Forward.XZPlane());
        float left = MathF.Atan2(Vector3.Cross(now, ahead).Y, Vector3.Dot(now, ahead));
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Math.Clamp(left, -TurnsBy * seconds, TurnsBy * seconds)) * trailer.Transform.Rotation;

        Vector3 hitch = attachedAttacher!.Transform.Position, way = Transform.Position - hitch;
        float distance = way.Length();
        if (distance > Touches) hitch += way * MathF.Min(pace * seconds / distance, 1);
        trailer.PutHitchAt(hitch, turn);
        if (distance > Touches || Vector3.Dot(now, ahead) < Straight || !trailer.AttachTrailer(car)) return;
        StopTowing();
        SetNearby(false);
    }

    protected override void OnDisabled() => SetNearby(false);

    void StopWatching()
    {
        if (attachedAttacher != null) DistanceMonitor.Instance.Unsubscribe(Transform, attachedAttacher.Transform);
    }

    void OnDistanceThresholdReached(bool isBeyond) => isFar = isBeyond;

    void SetNearby(bool isNear)
    {
        if (isNear == IsTrailerNearby) return;
        IsTrailerNearby = isNear;
        Quorv_TruckTrailer.Frame();
        Show(ref ownOrb, this, isNear);
        if (attachedAttacher.IsAlive()) Show(ref otherOrb, attachedAttacher, isNear);
        else if (otherOrb.IsAlive()) otherOrb.Active = false;
    }

    void Show(ref SceneObject? shown, Quorv_TrailerAttacher at, bool on)
    {
        if (!shown.IsAlive()) shown = on ? orb?.Spawn() : null;
        if (shown == null) return;
        if (on)
        {
            shown.SetParent(at.Object);
            shown.Transform.LocalPosition = Vector3.Zero;
        }
        shown.Active = on;
    }
}
