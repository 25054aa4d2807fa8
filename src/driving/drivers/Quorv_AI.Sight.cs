namespace Kestrum;

/// <summary>What stands in his way and races with nobody: posts, signs, parked cars, and those who only want to the baker.</summary>
public sealed partial class Quorv_AI
{
    const float BallHigh = 1, BallRadius = 0.75f, GlanceEach = 9, SeesFurthest = 54; // metres
    const float Light = 60, HalfAThing = 0.5f;
    const float Brushes = -0.3f, Passes = 9; // metres of his side, m/s

    /// <summary>A banked bend is a road, and no wall.</summary>
    const float Sloping = 0.4f;

    struct Thing
    {
        public float Along, Aside, Speed;
    }

    readonly Thing[] things = new Thing[4];
    int seen;

    /// <summary>Along the line, since that is where he will be. What gives way counts for nothing.</summary>
    void LookOut()
    {
        for (int i = seen - 1; i >= 0; i--)
            if (line.Ahead(me.Along, things[i].Along) < -CarLength)
                things[i] = things[--seen];
        float far = Math.Clamp(me.Speed * me.Speed / (2 * GentleBrakes) + 3 * GlanceEach, 2 * GlanceEach, SeesFurthest);
        Vector3 from = Ahead(0, aside);
        for (float ahead = GlanceEach; ahead < far; ahead += GlanceEach)
        {
            Vector3 to = Ahead(ahead, ahead < 2 * GlanceEach ? (aside + goal) / 2 : goal), way = to - from;
            if (way.LengthSquared() < 1) continue; // a grid lies before the start
            if (Stage.Physics.SphereCast(from, BallRadius, way, way.Length(), solid, out Hit hit) && MathF.Abs(hit.Normal.Y) < Sloping && !IsRacer(hit) && hit.Body is not { Motion: Motion.Dynamic, Mass: < Light })
            {
                Remember(hit);
                return;
            }
            from = to;
        }
    }

    /// <summary>Glances are straight, so in a bend they begin and end further out: else he would see the lamp beside its inside in his way.</summary>
    Vector3 Ahead(float far, float side)
    {
        float along = me.Along + CarLength / 2 + far;
        return line.Place(along, side - line.Bend(along) * GlanceEach * GlanceEach / 8) + BallHigh * Vector3.UnitY;
    }

    static readonly HitFilter solid = new(LayerMask.Walkable, WithTriggers: false);

    bool IsRacer(in Hit hit)
    {
        if (hit.Body is not { } body) return false;
        foreach (CarsOnLine.Place other in road.Cars)
            if (other.Car.RB == body)
                return true;
        return false;
    }

    void Remember(in Hit hit)
    {
        float along = line.Follow(hit.Point, me.Along + Vector3.Distance(hit.Point, car.Transform.Position));
        var thing = new Thing { Along = along, Aside = line.Aside(hit.Point, along), Speed = hit.Body is { } body ? Vector3.Dot(body.Velocity, line.Forward(along)) : 0 };
        for (int i = 0; i < seen; i++)
            if (MathF.Abs(line.Ahead(things[i].Along, along)) < CarLength && MathF.Abs(things[i].Aside - thing.Aside) < 1)
            {
                things[i] = thing;
                return;
            }
        if (seen < things.Length) things[seen++] = thing;
    }

    float CostOfThings(float side)
    {
        float cost = 0;
        for (int i = 0; i < seen; i++)
        {
            float tight = CarWidth / 2 + HalfAThing + habits.distance - MathF.Abs(side - things[i].Aside);
            if (tight > 0) cost += 12 * tight;
        }
        return cost;
    }

    /// <summary>In m/s.</summary>
    float SpeedBeforeThings()
    {
        float least = float.MaxValue;
        for (int i = 0; i < seen; i++)
        {
            float ahead = line.Ahead(me.Along, things[i].Along);
            float room = MathF.Abs(me.Aside - things[i].Aside) - CarWidth / 2;
            if (ahead <= 0 || room > 0.35f) continue;
            float free = MathF.Max(ahead - CarLength / 2 - 1.5f, 0), his = MathF.Max(things[i].Speed, 0);
            // He still hopes to get past, so he is slow only once there is no more time for that. What his door would brush at most stops nobody.
            float slowest = room > Brushes && MathF.Abs(aside - things[i].Aside) > CarWidth / 2 ? Passes : 2.5f;
            least = MathF.Min(least, MathF.Max(MathF.Sqrt(his * his + 2 * 1.4f * GentleBrakes * free), slowest));
        }
        return least;
    }
}
