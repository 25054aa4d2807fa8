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

    /// <summary>In km/h: as slow as that a field only rocks what lies in the trunk. And how many more, times meters, make one bump.</summary>
    const float Rocks = 30, Rattles = 800;

    /// <summary>In meters from its middle, a dirt road is still a road.</summary>
    const float Road = 11;

    Vector3 goes, last, before, moved;
    float quiet, settles, struck, rattled;
    int felt;

    RoadMap Roads => field ??= Stage.Current.Content.Asset<RoadMap>(RoadMap.File);

    /// <summary>The car has touched something.</summary>
    public void Touch(Contact contact)
    {
        if (contact.OtherBody is not { Mass: < Felt } && contact.Impulse > 0 && MathF.Abs(Vector3.Dot(contact.RelativeVelocity, contact.Normal)) > Comes) struck = OneBlow;
    }

    /// <summary>A field is rougher than it looks, and the faster one drives over it the more of that is felt.</summary>
    /// <returns>1 each time that it has become too much.</returns>
    public int Rattle(Quorv_CarController car, float seconds)
    {
        float speed = MathF.Abs(car.speed);
        if (speed < Rocks || !WaysOut.IsOnSoftGround(car) || Roads.IsOn(car.Transform.Position, Road)) return 0;
        rattled += (speed - Rocks) / Rattles * (speed / 3.6f) * seconds;
        if (rattled < 1) return 0;
        rattled = 0;
        return 1;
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
