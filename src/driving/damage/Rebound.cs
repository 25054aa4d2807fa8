namespace Kestrum;

/// <summary>
/// Whoever drives straight into a house or a post would stand there, nose in the wall. His car springs back a little, and whoever stays on the
/// gas after the shock is turned to the side where he gets past. Whoever lets go stays as he is.
/// </summary>
sealed class Rebound
{
    const float Hard = 3, Springs = 0.25f, Fastest = 3.5f; // m/s, of the speed that is lost, m/s
    const float Frontal = 0.5f, Gas = 0.3f, Steers = 1; // the first is the cosine of the angle to the wall's normal; who steers decides, unless the wall leads him clearly the other way
    const float TurnsBy = 2.2f, TurnsFor = 0.7f, Follows = 10, UntilOver = 1, Past = 0.15f; // radians a second, seconds, a second, seconds, of the wall's direction
    const float Room = 4, Nose = 2.2f, High = 1.1f, Wide = 0.92f, Sloping = 0.4f; // metres, the last one of a surface's direction
    const float Shock = 0.35f, Catches = 0.6f; // seconds; of the speed that is lost
    const float SlewsFrom = 9, Slews = 0.2f, FastestSlew = 1.6f; // m/s, radians a second for each m/s above that, and at most
    const float Stands = 1.5f, PushesFor = 0.2f, Breath = 0.1f; // m/s, seconds

    static readonly HitFilter solid = new(LayerMask.Walkable, WithTriggers: false, LeastMass: 60);

    double turnsFrom, turnsUntil, pushesSince, pushedLast;
    float leads;
    Vector3 away;

    /// <summary>The tires only follow, so they leave no marks.</summary>
    public bool Turns { get; private set; }

    /// <summary>He is somewhere else now, and whoever kept his foot down would be turned there, too.</summary>
    public void Forget() => turnsFrom = turnsUntil = pushedLast = 0;

    public void Feel(Quorv_CarController car, Contact contact)
    {
        if (!car.IsPlayers || contact.OtherBody is { Motion: Motion.Dynamic } || contact.Points.Length == 0) return;
        Vector3 met = contact.Normal with { Y = 0 }, seen = car.Transform.DirectionToLocal(met);
        if (met.LengthSquared() < 0.5f || -seen.Z < Frontal) return;
        away = Vector3.Normalize(met);
        float lost = Vector3.Dot(contact.RelativeVelocity, away);
        double now = Stage.Current.Clock.Seconds;
        if (now > turnsUntil + UntilOver) leads = 2 * (seen.X + Vector3.Dot(car.Transform.Right, car.wayOn)) - Touched(car, contact);
        if (lost > Hard)
        {
            if (now > turnsFrom && car.Parts is { IsRacing: false }) car.RB.TurningVelocity += Vector3.UnitY * (MathF.Sign(leads) * Math.Clamp((lost - SlewsFrom) * Slews, 0, FastestSlew));
            float back = MathF.Min(lost * Springs, Fastest) - Vector3.Dot(car.RB.Velocity, away);
            if (back > 0) car.RB.AddForce(away * back, ForceKind.VelocityChange);
            // Or a wall at the end of a straight would be the quickest way round the corner.
            Vector3 along = car.RB.Velocity with { Y = 0 };
            along -= away * Vector3.Dot(along, away);
            if (now > turnsFrom) car.RB.AddForce(-along * MathF.Min((lost - Hard) * Catches / MathF.Max(along.Length(), 1), 1), ForceKind.VelocityChange);
            turnsFrom = now + Shock;
        }
        else if (now > turnsUntil + UntilOver && !Pushes(car, now)) return; // whoever parks there means it
        turnsUntil = Math.Max(now, turnsFrom) + TurnsFor;
    }

    public void Step(Quorv_CarController car, float seconds)
    {
        Turns = Stage.Current.Clock.Seconds is var now && now >= turnsFrom && now <= turnsUntil && car.throttleInput_P >= Gas && !car.reversingNow;
        if (!Turns) return;
        Vector3 turning = car.RB.TurningVelocity;
        // No further than he needs, or he would drive back.
        float side = Vector3.Dot(car.Transform.Forward, away) > Past || IsFree(car) ? 0 : leads + car.steerInput_P * Steers < 0 ? -1 : 1;
        car.RB.TurningVelocity = turning with { Y = Smooth.Ease(turning.Y, side * TurnsBy, Follows, seconds) };
    }

    /// <summary>Past a tree one gets long before one has turned one's back on it.</summary>
    static bool IsFree(Quorv_CarController car) =>
        !Stage.Current.Physics.SphereCast(car.Transform.Position + High * car.Transform.Up, Wide, car.Transform.Forward, Nose + Room, solid with { Except = car.Object }, out Hit hit) || MathF.Abs(hit.Normal.Y) > Sloping;

    /// <summary>He stands there and would like to go on.</summary>
    bool Pushes(Quorv_CarController car, double now)
    {
        if (now > pushedLast + Breath || car.throttleInput_P < Gas || car.reversingNow || car.RB.Velocity.LengthSquared() > Stands * Stands) pushesSince = now;
        pushedLast = now;
        return now > pushesSince + PushesFor;
    }

    /// <summary>How far to the right of the car's middle, in metres.</summary>
    static float Touched(Quorv_CarController car, Contact contact)
    {
        float right = 0;
        foreach (Vector3 point in contact.Points) right += car.Transform.PointToLocal(point).X / contact.Points.Length;
        return right;
    }
}
