namespace Kestrum;

/// <summary>Before a trailer that he has come for, a driver sees where his car belongs. While he backs up to it he looks down on both, as nobody can from his seat, and his car stops before it pushes.</summary>
[Needs<Quorv_TruckTrailer>]
public sealed class HitchPlace : Component, IEveryFrame, ILateFrame, IPhysicsStep
{
    const float ShownFrom = 26, ForgottenFrom = 40, WatchedFrom = 12, WatchedUntil = 16; // metres between the two hitches
    const float AboveGround = 0.15f, Probe = 3, Mast = 1.1f, Arrow = 0.7f; // metres
    const float DrivesOff = 12, SeenHitched = 1; // km/h, then seconds
    const float Creeps = 0.8f, SpeedForEach = 0.6f; // metres a second, and for each metre between the two
    const float Stops = 7, OnPedal = 0.1f; // shares a second; of the pedal
    const float Up = 6.5f, UpForEach = 0.45f, Back = 3.2f, BackForEach = 0.2f; // metres, and for each metre between the two

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    [Handed] readonly GameWorld world = null!;

    /// <summary>On the ground, upright beside the drawbar, and the way in.</summary>
    [Authored] LineView frame = null!, mast = null!, arrow = null!;
    [Authored] VirtualCamera view = null!;

    /// <summary>Of a car with some room.</summary>
    [Authored] Vector2 size = new(2.3f, 4.9f);
    [Authored] Color before = Color.White, there = Color.White;

    readonly LookFromOutside look = new();
    readonly Quorv_Inputs brakes = new() { handbrakeInput = 1 };
    Quorv_CarController? stopped;
    Color[] isBefore = [], isThere = [];
    bool isShown;
    float hitchedFor;
    bool wasNear;

    Quorv_TruckTrailer Trailer => field ??= Object.Get<Quorv_TruckTrailer>()!;

    static Quorv_CarController? Car => Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() ? car : null;

    public void EveryFrame(float seconds)
    {
        Quorv_TrailerAttacher? hitch = world.player is { state.flags: { IsInCar: true, isDriver: true, isAnimating: false } } ? Car?.OtherAddonsManager?.TrailerAttacher : null;
        float away = DistanceTo(hitch);
        Show(!Trailer.attached && world.questSystem?.pathTargetPoint1 == Transform && away < (isShown ? ForgottenFrom : ShownFrom));
        bool isNear = isShown && hitch!.IsTrailerNearby;
        if (isShown) frame.Colors = mast.Colors = arrow.Colors = isNear ? isThere : isBefore;
        if (isNear && !wasNear && view.Object.Active) Stop(Car!);
        wasNear = isNear;
        hitchedFor = Trailer.attached ? hitchedFor + seconds : 0;
        if (view.Object.Active)
        {
            if (away > WatchedUntil || hitchedFor > SeenHitched || Car!.speed > DrivesOff) LookAway();
        }
        else if (isShown && away < WatchedFrom && Car is { direction: -1 } car && car.Transform.PointToLocal(Trailer.attacher.Transform.Position).Z < 0) Look(car);
    }

    public void LateFrame(float seconds)
    {
        if (view.Object.Active && Car is { } car) Follow(car);
    }

    /// <summary>The nearer, the slower; and there it stands until he no longer wants back.</summary>
    public void PhysicsStep(float seconds)
    {
        if (view.Object.Active && !Trailer.attached && Car is { direction: -1 } car)
        {
            float pace = car.RB.Velocity.XZDistance(), most = Creeps + SpeedForEach * DistanceTo(car.OtherAddonsManager?.TrailerAttacher);
            if (pace > most) car.RB.Velocity *= most / pace;
        }
        if (stopped == null) return;
        if (stopped.IsAlive()) stopped.RB.Velocity *= 1 - MathF.Min(Stops * seconds, 1);
        if (!stopped.IsAlive() || !view.Object.Active || Quorv_InputManager.Instance.GetInputs().brakeInput < OnPedal) LetGo();
    }

    protected override void OnStarted() => (isBefore, isThere) = ([before], [there]);

    protected override void OnDisabled()
    {
        Show(false);
        LookAway();
        LetGo();
    }

    float DistanceTo(Quorv_TrailerAttacher? hitch) => hitch == null ? float.MaxValue : (hitch.Transform.Position - Trailer.attacher.Transform.Position).XZDistance();

    void Stop(Quorv_CarController car)
    {
        if (car is not { direction: -1, Inputs: { } hands }) return;
        hands.OverrideInputs(brakes);
        stopped = car;
    }

    void LetGo()
    {
        if (stopped.IsAlive()) stopped.Inputs?.DisableOverrideInputs();
        stopped = null;
    }

    void Show(bool on)
    {
        if (on == isShown) return;
        isShown = frame.Object.Active = mast.Object.Active = arrow.Object.Active = on;
        if (on) LieDown();
    }

    /// <summary>It may have been left anywhere, on a slope too.</summary>
    void LieDown()
    {
        (float x, float z) = (size.X / 2, size.Y);
        frame.Points = [At(-x, 0), At(-x, z / 2), At(-x, z), At(x, z), At(x, z / 2), At(x, 0), At(-x, 0)];
        mast.Points = [At(-x, 0), At(-x, 0, Mast), At(x, 0, Mast), At(x, 0)];
        arrow.Points = [At(-Arrow, z / 2 + Arrow), At(0, z / 2), At(Arrow, z / 2 + Arrow)];

        Vector3 At(float x, float z, float above = 0)
        {
            Vector3 hitch = Transform.PointToLocal(Trailer.attacher.Transform.Position), place = Transform.PointToWorld(new Vector3(x, hitch.Y, hitch.Z + z));
            float high = Stage.Physics.Ray(place + Probe * Vector3.UnitY, -Vector3.UnitY, 2 * Probe, ground, out Hit hit) ? hit.Point.Y : place.Y;
            return frame.Transform.PointToLocal(place with { Y = high + AboveGround + above });
        }
    }

    void Look(Quorv_CarController car)
    {
        view.BlendSeconds = look.Begin(world.player, world.seatedPlayer) ? 0 : 0.6f; // no way leads through the car's roof
        Follow(car);
        view.Object.Active = true;
    }

    void LookAway()
    {
        if (!view.Object.Active) return;
        view.Object.Active = false;
        look.End();
    }

    /// <summary>His car looks up in the picture, so that left stays left.</summary>
    void Follow(Quorv_CarController car)
    {
        Vector3 hitch = Trailer.attacher.Transform.Position, ahead = Vector3.Normalize(car.Transform.Forward.XZPlane()), seen = Vector3.Lerp(hitch, car.Transform.Position, 0.5f);
        float away = (car.Transform.Position - hitch).XZDistance();
        Vector3 place = seen + (Up + UpForEach * away) * Vector3.UnitY - (Back + BackForEach * away) * ahead;
        view.Transform.SetPose(place, (seen - place).LookRotation());
    }
}
