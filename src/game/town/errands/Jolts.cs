namespace Kestrum;

/// <summary>How often, and how hard, a car throws about what lies in it. Its tires alone cannot do that: it takes something in its way, a hole or a landing.</summary>
sealed class Jolts
{
    const float GoesAlong = 10, OneBlow = 0.4f; // shares a second; seconds
    const int Hardest = 3; // a wall that one backs into is no end of a party
    const float Warps = 0.5f, Settles = 1; // meters beside where it was going; seconds

    /// <summary>A cake minds a rough field more than a bend.</summary>
    const float UpAndDown = 1.6f;

    /// <summary>In meters a second, each second: no tire pulls like that, so the car has touched something.</summary>
    const float Touches = 25;

    /// <summary>In meters a second, and kilograms: a fence is felt, a cone is not.</summary>
    const float Comes = 1.5f, Felt = 10;

    Vector3 goes, last, before, moved;
    float quiet, settles, struck;
    int felt;

    /// <summary>The car has touched something.</summary>
    public void Touch(Contact contact)
    {
        if (contact.OtherBody is not { Mass: < Felt } && contact.Impulse > 0 && MathF.Abs(Vector3.Dot(contact.RelativeVelocity, contact.Normal)) > Comes) struck = OneBlow;
    }

    /// <param name="least">What counts as one, in meters a second; twice that counts as two, and more as three.</param>
    /// <returns>How many more there were.</returns>
    public int Feel(Body car, Vector3 place, float least, float seconds)
    {
        Vector3 now = car.Velocity + Vector3.Cross(car.TurningVelocity, place - car.Transform.Position);
        // Whoever is taken back to the road has hit nothing.
        settles = car.Motion != Motion.Dynamic || Vector3.Distance(place, last + now * seconds) > Warps ? Settles : settles - seconds;
        last = place;
        goes = settles > 0 ? now : Smooth.Ease(goes, now, GoesAlong, seconds);
        struck = (car.Velocity - moved).XZPlane().Length() > Touches * seconds ? OneBlow : struck - seconds;
        moved = car.Velocity;
        // Wheels that spin throw its tail aside, and the cake goes along.
        Vector3 jolt = struck > 0 ? now - goes : Vector3.UnitY * (now - goes).Y;
        int blow = (int)MathF.Min((jolt with { Y = jolt.Y * UpAndDown }).Length() / least, Hardest);
        if (struck > 0 || MathF.Abs(now.Y - before.Y) > Touches * seconds) blow = Math.Max(blow, 1);
        if (settles > 0) blow = 0;
        before = now;
        quiet = blow == 0 ? quiet + seconds : 0;
        if (quiet > OneBlow) felt = 0;
        int more = Math.Max(blow - felt, 0);
        felt += more;
        return more;
    }
}
