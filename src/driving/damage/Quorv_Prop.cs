namespace Kestrum;

/// <summary>Something at the roadside that is cleared away a while after it was run over.</summary>
public sealed class Quorv_Prop : Component, IContactBegin, IContactEnd, IEveryFrame, IPutUpAgain
{
    const float LastsSeconds = 20, HeardFrom = 3; // seconds, metres a second
    const float SeenFrom = 45, InPicture = 0.3f; // metres for each of its length, the cosine of how far beside the middle one sees it
    const float FillsView = 3, Margin = 0.2f, ComesBack = 0.5f; // metres
    const float Stands = 0.25f, Upright = 0.9f; // metres, the cosine of how far it leans
    const float Large = 50, Tall = 2, FliesAhead = 0.8f, FliesAside = 6, FliesUp = 2.5f, FallsFlat = 3.2f; // kg, metres, of the car's speed, m/s, m/s, radians a second
    const float Tumbles = 0.45f, Hops = 0.12f, LeapsAhead = 0.2f, LeapsAside = 0.4f, Fastest = 14; // turns with each m/s of the car, of its speed, m/s

    const float Roots = 30, Deepest = 1200; // newton seconds for each kilogram, and at most: what is thin breaks and is felt, whatever it is
    const float Topples = 0.3f; // of what flies
    const float Heavy = 100, Dents = 0.6f, DentsFrom = 5; // kg: from there a car pays for all of it, and throws it the less far; as Quorv_Damage counts, m/s
    static readonly Vector3 bruise = new(0.3f, 0.12f, 0.12f); // metres

    const float HalfWidth = 1, HalfLength = 2.2f, Belly = 0.45f; // metres, of a car; what reaches higher is no longer under it

    const float Pushes = 5, Gas = 0.3f, LongestHeld = 0.7f; // km/h, of the pedals, seconds

    bool isBroken, isWedged;
    float timer, held;
    Quorv_CarController? spared;
    readonly List<MeshView> looks = [];
    bool isAside;
    Vector3 place;
    Quaternion turn;

    /// <summary>Of its first blow: what is light is hardly heard by the car.</summary>
    public SoundID? sound;

    /// <summary>In newton seconds: what it takes from a car, for what is let into the ground. 0 is as its weight says.</summary>
    public float roots;

    /// <summary>The car that has it before its bumper.</summary>
    [NotAuthored] public Quorv_CarController? PushedBy { get; private set; }

    protected override void OnStarted()
    {
        (place, turn) = (Transform.Position, Transform.Rotation);
        Object.Get<Body>()?.Sleep();
    }

    /// <summary>The ground it stands on has no body.</summary>
    public void ContactBegin(Contact contact)
    {
        if (contact.OtherBody == null) return;
        if (!isBroken && contact.RelativeVelocity.Length() > HeardFrom) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        Quorv_CarController? car = contact.OtherBody.Object.Get<Quorv_CarController>();
        if (!isBroken && car != null && Object.Get<Body>() is { } body)
        {
            car.BeHeldBack(roots > 0 ? roots : MathF.Min(body.Mass * Roots, Deepest * MathF.Max(body.Mass / Heavy, 1)));
            if (body.Mass > Heavy && contact.RelativeVelocity.Length() > DentsFrom) Dent(car, contact);
            if (body.Mass > Large || Object.Get<Collider>()?.Bounds.Size.Y > Tall) FlyAside(body, car);
            else Tumble(body, car);
        }
        isBroken = true;
        Dozes = false;
        if (looks.Count == 0) Object.GetInTree(looks);
        PushedBy = car ?? PushedBy;
        if (car != null && IsUnder(car)) Spare(car);
    }

    void Dent(Quorv_CarController car, Contact contact)
    {
        Vector3 bumper = car.VisibleRoot.Transform.PointToLocal(contact.Points.Length > 0 ? contact.Points[0] : Transform.Position);
        car.Damage?.Hit(new Bounds(bumper - bruise, bumper + bruise), Dents);
    }

    /// <summary>A car whose belly rests on something has its wheels in the air, and would stay there.</summary>
    void Spare(Quorv_CarController? car)
    {
        if (Object.Get<Body>() is not { } body) return;
        if (spared.IsAlive()) body.Ignore(spared.RB, false);
        spared = car;
        if (car != null) body.Ignore(car.RB);
    }

    bool IsUnder(Quorv_CarController car) =>
        car.Transform.PointToLocal(Object.Get<Body>()?.WorldCenterOfMass ?? Transform.Position) is { X: > -HalfWidth and < HalfWidth, Z: > -HalfLength and < HalfLength, Y: < Belly };

    /// <summary>Until they are apart it would only be thrown about.</summary>
    bool IsAt(Quorv_CarController car) => (Transform.Position - car.Transform.Position).XZDistance() < HalfLength + (Object.Get<Collider>()?.Bounds.Size.Length() ?? 0) / 2;

    /// <summary>Over the roof it would hide the car and the road from whoever drives, and a signpost would stick there.</summary>
    void FlyAside(Body body, Quorv_CarController car)
    {
        // What is heavy slides out of the way, and does not fly.
        float light = MathF.Min(Heavy / body.Mass, 1), force = MathF.Min(car.RB.Velocity.Length() / FliesAside / 2, 1);
        Vector3 way = car.RB.Velocity * (FliesAhead * light) + Aside(car) * FliesAside + Vector3.UnitY * (FliesUp * light * (roots > 0 ? Topples : 1));
        body.AddForce(way * force, ForceKind.VelocityChange);
        // A board that stays upright in the air is a wall across the road; lying, it is a line.
        body.TurningVelocity = Vector3.Cross(Vector3.UnitY, car.RB.Velocity.XZPlaneNormalized()) * (FallsFlat * force * light);
    }

    /// <summary>A bumper meets tables and chairs where they weigh most, and they would glide on before it without falling over.</summary>
    void Tumble(Body body, Quorv_CarController car)
    {
        Vector3 way = car.RB.Velocity.XZPlane();
        way *= MathF.Min(1, Fastest / MathF.Max(way.Length(), 0.1f));
        body.TurningVelocity += Vector3.Cross(Vector3.UnitY, way) * Tumbles;
        body.Velocity += way * LeapsAhead + (Aside(car) * LeapsAside + Vector3.UnitY * Hops) * way.Length();
    }

    Vector3 Aside(Quorv_CarController car) => Vector3.Dot(Transform.Position - car.Transform.Position, car.Transform.Right) < 0 ? -car.Transform.Right : car.Transform.Right;

    public void ContactEnd(Contact contact)
    {
        if (contact.OtherBody?.Object == PushedBy?.Object) PushedBy = null;
    }

    public void EveryFrame(float seconds)
    {
        Dozes = !isBroken;
        if (!isBroken) return;
        held = PushedBy.IsAlive() && MathF.Abs(PushedBy.speed) < Pushes && MathF.Max(PushedBy.throttleInput_P, PushedBy.brakeInput_P) > Gas ? held + seconds : 0;
        if (spared == null && PushedBy.IsAlive())
        {
            isWedged = held > LongestHeld;
            if (isWedged || IsUnder(PushedBy)) Spare(PushedBy);
        }
        else if (spared != null && !(spared.IsAlive() && (IsUnder(spared) || isWedged && IsAt(spared)))) Spare(null);
        timer += seconds;
        bool hasFallen = HasFallen();
        if (timer >= LastsSeconds)
        {
            if (!hasFallen) (isBroken, timer) = (false, 0);
            else if (!IsSeen()) Object.Active = false;
        }
        bool hides = hasFallen && IsBeforeEyes();
        if (hides != isAside) SetAside(hides);
    }

    /// <summary>What somebody only leaned against still stands there.</summary>
    bool HasFallen() =>
        Vector3.DistanceSquared(Transform.Position, place) > Stands * Stands || Vector3.Dot(Transform.Up, Vector3.Transform(Vector3.UnitY, turn)) < Upright;

    bool IsSeen()
    {
        if (Stage.Drawing.Camera is not { } view) return false;
        Vector3 way = Transform.Position - view.Transform.Position;
        float length = looks is [{ Mesh.Bounds.Size: var size }, ..] ? MathF.Max(size.Length(), 1) : 1;
        return way.Length() is var away && away < SeenFrom * length && Vector3.Dot(way, view.Transform.Forward) > InPicture * away;
    }

    /// <summary>Something else lies in its place.</summary>
    public void ClearAway()
    {
        isBroken = true;
        Object.Active = false;
    }

    /// <summary>It lies where somebody is brought back to the road.</summary>
    public void MakeWay()
    {
        if (isBroken) Object.Active = false;
    }

    public void PutUpAgain()
    {
        if (!isBroken) return;
        Spare(null);
        SetAside(false);
        (isBroken, timer, PushedBy) = (false, 0, null);
        Object.Active = true;
        if (Object.Get<Body>() is not { } body) return;
        body.Warp(place, turn);
        (body.Velocity, body.TurningVelocity) = (Vector3.Zero, Vector3.Zero);
        body.Sleep();
    }

    /// <summary>Whoever backs out of what he ran into would see nothing but the board that lies between him and his car. What lies beside it stays in the picture.</summary>
    bool IsBeforeEyes()
    {
        if (Stage.Drawing.Camera is not { Transform: var view } || looks is not [{ Mesh.Bounds: var size } look, ..]) return false;
        Vector3 eye = look.Transform.PointToLocal(view.Position), goal = look.Transform.PointToLocal(Stage.Drawing.ClearWay?.Goal ?? view.Position + view.Forward * FillsView);
        Vector3 margin = new(isAside ? ComesBack : Margin);
        return new Bounds(size.Min - margin, size.Max + margin).IsOn(eye, goal - eye, out float distance) && distance < 1;
    }

    /// <summary>Its shadow stays, and it is there again as soon as one sees past it.</summary>
    void SetAside(bool isAside)
    {
        this.isAside = isAside;
        foreach (MeshView look in looks) look.IsAside = isAside;
    }
}
