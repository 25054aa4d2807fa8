/*
 * Leads a walker round standing cars, each seen in its own flat frame as a box about zero, with X
 * across and Y along. Towards passes the goal from car to car and bends it at each one in the way,
 * while Length tries routes over the corners, using Crosses for the box and IsWalled for the
 * surroundings. Only the first leg is returned, so the caller has to ask again as he moves.
 */
namespace Kestrum;

/// <summary>How people on foot get past cars that stand in their way.</summary>
static class PastCars
{
    const float Stands = 1, Near = 12; // m/s, metres
    const float KneeHigh = 0.6f, CornersAtMost = 2;

    /// <summary>Half a car with the elbows of who squeezes past it, and where he turns its corners. In metres, across and along.</summary>
    static readonly Vector2 half = new(1.35f, 2.7f), corner = half + new Vector2(0.25f);

    /// <summary>Somebody has left his car on it.</summary>
    public static bool IsTaken(Vector3 place, List<Quorv_CarController> cars)
    {
        foreach (Quorv_CarController car in cars)
            if (StandsNear(car, place) && IsInside(FlatPlace(car, place)))
                return true;
        return false;
    }

    /// <summary>Where he goes first: to the goal, to the corner of a car, or nowhere while there is no way.</summary>
    public static Vector3 Towards(Vector3 goal, SceneObject walker, List<Quorv_CarController> cars)
    {
        Vector3 here = walker.Transform.Position;
        foreach (Quorv_CarController car in cars)
        {
            if (!StandsNear(car, here)) continue;
            Vector2 from = FlatPlace(car, here), to = FlatPlace(car, goal);
            // Inside a box every leg would cross it, so getting out comes before all other cars.
            if (IsInside(from)) return InWorld(car, WayOut(from), here);
            if (!Crosses(from, to)) continue;
            // The next car is tested against the bent goal. Without a route the goal becomes his
            // own place, and he waits.
            goal = Length(car, from, to, 0, walker, out Vector2 first) < float.MaxValue ? InWorld(car, first, here) : here;
        }
        return goal;
    }

    /// <summary>
    /// Passerby.WatchOutFor starts dodging at 1 m/s, so faster cars are left to it.
    /// </summary>
    static bool StandsNear(Quorv_CarController car, Vector3 place) =>
        car.IsAlive() && car.RB.Velocity.LengthSquared() < Stands * Stands && (car.Transform.Position - place).LengthSquared() < Near * Near;

    static Vector2 FlatPlace(Quorv_CarController car, Vector3 place)
    {
        Vector3 local = car.Transform.PointToLocal(place);
        return new Vector2(local.X, local.Z);
    }

    static Vector3 InWorld(Quorv_CarController car, Vector2 place, Vector3 here) => car.Transform.PointToWorld(new Vector3(place.X, 0, place.Y)) with { Y = here.Y };

    static bool IsInside(Vector2 place) => MathF.Abs(place.X) < half.X && MathF.Abs(place.Y) < half.Y;

    /// <summary>
    /// Leaves by the nearer side: at (1, 0.5) the gaps are 0.35 and 2.2, so he goes to (1.6, 0.5).
    /// </summary>
    static Vector2 WayOut(Vector2 place) => half.X - MathF.Abs(place.X) < half.Y - MathF.Abs(place.Y)
        ? place with { X = MathF.CopySign(corner.X, place.X) } : place with { Y = MathF.CopySign(corner.Y, place.Y) };

    /// <summary>Of the shortest way, corner after corner.</summary>
    static float Length(Quorv_CarController car, Vector2 from, Vector2 to, int corners, SceneObject walker, out Vector2 first)
    {
        first = to;
        if (!Crosses(from, to)) return Vector2.Distance(from, to);
        float least = float.MaxValue;
        // Two corners are enough to reach the opposite side, and the limit ends the recursion.
        for (int i = 0; corners < CornersAtMost && i < 4; i++)
        {
            Vector2 next = corner * new Vector2(i < 2 ? 1 : -1, i % 2 == 0 ? 1 : -1);
            float far = Vector2.Distance(from, next);
            // A corner he has already reached is skipped, or he would be sent to where he stands.
            if (far < Passerby.Arrives || Crosses(from, next) || IsWalled(car, from, next, walker)) continue;
            // A dead end gives float.MaxValue, which a few more metres do not change, so it never
            // beats least.
            far += Length(car, next, to, corners + 1, walker, out _);
            if (far < least) (least, first) = (far, next);
        }
        return least;
    }

    static bool IsWalled(Quorv_CarController car, Vector2 from, Vector2 to, SceneObject walker)
    {
        Vector3 eye = InWorld(car, from, walker.Transform.Position) + KneeHigh * Vector3.UnitY, way = InWorld(car, to, walker.Transform.Position) + KneeHigh * Vector3.UnitY - eye;
        return Stage.Current.Physics.Ray(eye, way, way.Length(), new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: walker), out _);
    }

    static bool Crosses(Vector2 from, Vector2 to)
    {
        (float enters, float leaves) = (0, 1);
        // Both calls narrow the same stretch of the leg. From (-3, 0) to (3, 0), X leaves 0.275 to
        // 0.725 and Y takes nothing away, so it crosses.
        return Narrow(from.X, to.X - from.X, half.X) && Narrow(from.Y, to.Y - from.Y, half.Y);

        bool Narrow(float start, float way, float side)
        {
            // Parallel to these sides there is nothing to divide by; the leg lies between them
            // entirely or not at all.
            if (MathF.Abs(way) < 1e-5f) return MathF.Abs(start) < side;
            float one = (-side - start) / way, other = (side - start) / way;
            (enters, leaves) = (MathF.Max(enters, MathF.Min(one, other)), MathF.Min(leaves, MathF.Max(one, other)));
            return enters < leaves;
        }
    }
}
