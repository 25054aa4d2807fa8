namespace Kestrum;

/// <summary>How far somebody walks who works at a car. Through it leads no way.</summary>
readonly struct WayRoundCar(CarView car)
{
    /// <summary>In meters: so far from the metal he stands. Along it he may walk.</summary>
    const float Shoulder = 0.4f, Touches = 0.001f;

    /// <summary>Of a car that does not tell its size.</summary>
    static readonly Vector2 usual = new(1.6f, 4);

    static readonly Vector2[] corners = [new(1, 1), new(1, -1), new(-1, -1), new(-1, 1)];

    readonly Vector2 half = (car.protectCollider is { Size: var size } ? new Vector2(size.X, size.Z) : usual) / 2 + new Vector2(Shoulder);

    /// <summary>In meters, from and to where he stands to reach those places.</summary>
    public float Walk(Vector3 from, Vector3 to) => Walk(StandAt(from), StandAt(to), corners: 2);

    /// <summary>Whoever is on his way from one to the other goes there next: to the place itself, or to a corner of the car.</summary>
    public Vector3 Next(Vector3 from, Vector3 to)
    {
        (Vector2 start, Vector2 end) = (StandAt(from), StandAt(to));
        if (!IsBetween(start, end)) return to;
        (Vector2 next, float least) = (end, float.PositiveInfinity);
        foreach (Vector2 side in corners)
        {
            Vector2 corner = half * side;
            if (IsBetween(start, corner) || Vector2.Distance(start, corner) + Walk(corner, end, corners: 1) is var far && far >= least) continue;
            (next, least) = (corner, far);
        }
        return car.Transform.PointToWorld(new Vector3(next.X, 0, next.Y));
    }

    float Walk(Vector2 from, Vector2 to, int corners)
    {
        if (!IsBetween(from, to)) return Vector2.Distance(from, to);
        float least = float.PositiveInfinity;
        if (corners == 0) return least;
        foreach (Vector2 side in WayRoundCar.corners)
            if (half * side is var corner && !IsBetween(from, corner))
                least = MathF.Min(least, Vector2.Distance(from, corner) + Walk(corner, to, corners - 1));
        return least;
    }

    Vector2 StandAt(Vector3 place)
    {
        Vector3 local = car.Transform.PointToLocal(place);
        (Vector2 stands, Vector2 outwards) = (new Vector2(local.X, local.Z), half - new Vector2(MathF.Abs(local.X), MathF.Abs(local.Z)));
        if (outwards.X <= 0 || outwards.Y <= 0) return stands;
        return outwards.X < outwards.Y ? stands with { X = MathF.CopySign(half.X, local.X) } : stands with { Y = MathF.CopySign(half.Y, local.Z) };
    }

    /// <summary>The car, between two who stand round it.</summary>
    bool IsBetween(Vector2 from, Vector2 to)
    {
        (float enters, float leaves) = (0, 1);
        return Narrow(from.X, to.X, half.X) && Narrow(from.Y, to.Y, half.Y);

        bool Narrow(float a, float b, float wide)
        {
            wide -= Touches;
            if (a == b) return MathF.Abs(a) < wide;
            (float one, float other) = ((-wide - a) / (b - a), (wide - a) / (b - a));
            (enters, leaves) = (MathF.Max(enters, MathF.Min(one, other)), MathF.Min(leaves, MathF.Max(one, other)));
            return enters < leaves;
        }
    }
}
