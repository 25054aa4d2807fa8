namespace Kestrum;

/// <summary>
/// Whoever drives straight into a house or a post would stand there, nose in the wall. His car springs back a little, and whoever stays on the
/// gas after the shock is turned to the side where he gets past. Whoever lets go stays as he is.
/// </summary>
sealed class Rebound
{
    const float Hard = 3, Springs = 0.25f, Fastest = 3.5f; // m/s, of the speed that is lost, m/s
    const float Frontal = 0.5f, Gas = 0.3f, Steers = 0.25f; // the first is the cosine of the angle to the wall's normal
    const float Turns = 1.7f, TurnsFor = 0.4f, Follows = 10, UntilOver = 1; // radians a second, seconds, a second, seconds
    const float Shock = 0.45f; // seconds
    const float Stands = 1.5f, PushesFor = 0.4f, Breath = 0.1f; // m/s, seconds

    double turnsFrom, turnsUntil, pushesSince, pushedLast;
    float leads;

    public void Feel(Quorv_CarController car, Contact contact)
    {
        if (!car.IsPlayers || contact.OtherBody is { Motion: Motion.Dynamic } || contact.Points.Length == 0) return;
        Vector3 away = contact.Normal with { Y = 0 }, seen = car.Transform.DirectionToLocal(away);
        if (away.LengthSquared() < 0.5f || -seen.Z < Frontal) return;
        away = Vector3.Normalize(away);
        float lost = Vector3.Dot(contact.RelativeVelocity, away);
        double now = Stage.Current.Clock.Seconds;
        if (lost > Hard)
        {
            float back = MathF.Min(lost * Springs, Fastest) - Vector3.Dot(car.RB.Velocity, away);
            if (back > 0) car.RB.AddForce(away * back, ForceKind.VelocityChange);
            turnsFrom = now + Shock;
        }
        else if (now > turnsUntil + UntilOver && !Pushes(car, now)) return; // whoever parks there means it
        if (now > turnsUntil + UntilOver) leads = 2 * seen.X - Touched(car, contact);
        turnsUntil = Math.Max(now, turnsFrom) + TurnsFor;
    }

    public void Step(Quorv_CarController car, float seconds)
    {
        if (Stage.Current.Clock.Seconds is var now && (now < turnsFrom || now > turnsUntil) || car.throttleInput_P < Gas || car.reversingNow) return;
        Vector3 turning = car.RB.TurningVelocity;
        float side = leads + car.steerInput_P * Steers < 0 ? -1 : 1;
        car.RB.TurningVelocity = turning with { Y = Smooth.Ease(turning.Y, side * Turns, Follows, seconds) };
    }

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
