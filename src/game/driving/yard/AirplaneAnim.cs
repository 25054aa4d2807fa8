/*
 * Flies a plane along two paths, on a runway shared with cars. EveryFrame waits for the player to
 * come near and then starts Loop, which alternates landing and takeoff for good. Each flight runs
 * in Fly, which poses the plane through Place and sets the flags for propellers and flight.
 * EveryFrame reads those flags, while the plane is shown, to turn propellers and wheels and drive
 * the engine sound.
 */
namespace Kestrum;

/// <summary>Lands, waits, takes off, and has somewhere to be until it comes back. It begins when somebody first comes to see it.</summary>
public sealed class AirplaneAnim : Component, IEveryFrame
{
    const float OnGround = 1.5f, Rolls = 0.001f, LooksAgainAfter = 2, BankPerTurn = 46, GreatestBank = 32, Sight = 0.35f;

    [Handed] readonly IWithPlayer world = null!;
    readonly Collider[] found = new Collider[1];
    Vector3 _lastPosition;
    bool _propellersOn, _wheelsOn, isFlying;
    float propellerSpeed;

    public SceneObject airplaneModel = null!;
    public List<Transform> propellers = [], wheels = [];

    /// <summary>Degrees a second.</summary>
    public float propellerRotationSpeed = 1500, wheelsRotationSpeed = 700;
    public float secondsBetweenAnimations = 20, secondsAway = 30;

    public FlightPath landing = null!, takingOff = null!;

    /// <summary>How near somebody must come before it shows itself.</summary>
    public float wakesWithin = 330;
    public EngineSound? engine;

    /// <summary>Where nobody may stand while it rolls.</summary>
    public BoxCollider runway = null!;

    [NotAuthored] public bool IsLooping { get; private set; }

    public void StartAnimLoop()
    {
        // A second Loop would pull the same plane along two paths at once.
        if (IsLooping) return;
        IsLooping = true;
        StartRoutine(Loop());
    }

    protected override void OnStarted()
    {
        airplaneModel.Active = false;
        // Only its shape is used, as the box that IsRunwayFree tests.
        runway.Enabled = false;
    }

    public void EveryFrame(float seconds)
    {
        if (!IsLooping)
        {
            if (world.player is { } player && (player.Transform.Position - runway.Transform.Position).XZDistance2() < wakesWithin * wakesWithin) StartAnimLoop();
            return;
        }
        if (!airplaneModel.Active) return;
        Vector3 now = Transform.Position;
        // Rolls is a squared distance, so the wheels turn once it moves more than about 3 cm
        // between two frames.
        _wheelsOn = now.Y - runway.Transform.Position.Y <= OnGround && (now - _lastPosition).LengthSquared() > Rolls;
        // A third of full speed each second: 500 at the default 1500, so three seconds from rest
        // to full.
        propellerSpeed = Smooth.Towards(propellerSpeed, _propellersOn ? propellerRotationSpeed : 0, propellerRotationSpeed * seconds / 3);
        if (propellerSpeed > 0)
            foreach (Transform propeller in propellers) propeller.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, propellerSpeed * seconds * MathF.PI / 180);
        if (_wheelsOn)
            foreach (Transform wheel in wheels) wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, wheelsRotationSpeed * seconds * MathF.PI / 180);
        // At full propeller speed this gives 4300 in flight and 1600 on the ground, sinking to 700
        // as they run down.
        if (engine != null) (engine.Rpm, engine.Throttle) = (700 + propellerSpeed / propellerRotationSpeed * (isFlying ? 3600 : 900), isFlying ? 1 : 0.2f);
        _lastPosition = now;
    }

    IEnumerator<Wait> Loop()
    {
        yield return Wait.For(Fly(landing, landsAtEnd: true));
        while (true)
        {
            yield return Wait.Seconds(secondsBetweenAnimations);
            yield return Wait.For(Fly(takingOff, landsAtEnd: false));
            yield return Wait.Seconds(secondsAway + secondsBetweenAnimations);
            yield return Wait.For(Fly(landing, landsAtEnd: true));
        }
    }

    /// <summary>
    /// The runway is checked only before setting off; whoever drives onto it later does not stop
    /// the plane.
    /// </summary>
    IEnumerator<Wait> Fly(FlightPath path, bool landsAtEnd)
    {
        while (!IsRunwayFree()) yield return Wait.Seconds(LooksAgainAfter);
        (_propellersOn, isFlying) = (true, true);
        airplaneModel.Active = true;
        for (float passed = 0; passed < path.Length; passed += Stage.Clock.FrameSeconds)
        {
            Place(path, passed);
            yield return Wait.Frame;
        }
        isFlying = false;
        if (landsAtEnd)
        {
            // The last frame falls short of the end of the path, so it is put there exactly.
            Place(path, path.Length);
            _propellersOn = false;
        }
        else
        {
            // EveryFrame skips a hidden plane and could not run its propellers down, hence the
            // zero.
            airplaneModel.Active = false;
            (_propellersOn, _wheelsOn, propellerSpeed) = (false, false, 0);
        }
    }

    /// <summary>It leans into its turns, as birds do.</summary>
    void Place(FlightPath path, float time)
    {
        Vector3 at = path.At(time), ahead = path.At(time + Sight) - at, before = at - path.At(time - Sight);
        if (ahead.LengthSquared() < 1e-4f) ahead = before.LengthSquared() < 1e-4f ? Transform.Forward : before;
        // Roughly the sine of the turn within Sight seconds, and zero near the ground to keep the
        // wings level. A turn of 0.1 banks 27.6 degrees; from about 0.116 the limit of 32 holds.
        float turn = at.Y - runway.Transform.Position.Y > OnGround ? (before.Z * ahead.X - before.X * ahead.Z) / (before.Length() * ahead.Length() + 1e-4f) : 0;
        Transform.SetPose(at, Angles.LookAlong(ahead) * Angles.ToRotation(new Vector3(0, 0, -Math.Clamp(turn * BankPerTurn * 6, -GreatestBank, GreatestBank))));
    }

    bool IsRunwayFree() => Stage.Physics.OverlapBox(runway.Transform.PointToWorld(runway.Center), runway.Size, runway.Transform.Rotation, new HitFilter(LayerMask.Of(Layer.CarBody), WithTriggers: false), found) == 0;
}
