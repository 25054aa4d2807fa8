/*
 * Turns the points of a race spline into samples one fixed step apart, so that metres divided by
 * the step give an index at once. The constructor fills parallel arrays of places, right vectors,
 * rooms and bends, which are only read afterwards. Find or Follow turns a position into metres
 * along, Aside needs that result to get the metres beside, and Place leads back. Lookups by metres
 * run through Around, where a closed line goes round and an open one stops at its ends.
 */
namespace Kestrum;

/// <summary>
/// A racing line the way drivers use it: evenly spaced, with its bends and the room beside it, so that any place on it is
/// found without a search. Places along it are metres from its start; those beside it count to the right.
/// </summary>
public sealed class DrivingLine
{
    /// <summary>
    /// Wished for, not exact: the step is stretched until a whole number of samples fits.
    /// </summary>
    public const float Spacing = 2;
    const float Smoothing = 7; // metres; the points of a line turn in small steps, its bends do not
    /// <summary>
    /// In samples: Follow looks 12 ahead and 4 back, about 24 m and 8 m.
    /// </summary>
    const int Reach = 12;

    readonly Vector3[] places, rights;
    readonly float[] bends, lefts, rightRooms;
    readonly float step;

    public DrivingLine(RaceSplineData line)
    {
        IsClosed = line.IsClosed;
        RaceSplineData.Point[] points = line.points;
        var along = new float[points.Length];
        // Nothing is added from the last point back to the first, so a closed line's points must
        // end where they began.
        for (int i = 1; i < points.Length; i++) along[i] = along[i - 1] + Vector3.Distance(points[i - 1].position, points[i].position);
        Length = along[^1];
        // 100.8 m give 50 samples with a step of 2.016 m.
        int count = Math.Max((int)MathF.Round(Length / Spacing), 2);
        step = Length / count;
        // An open line needs one more sample, right at its end; on a closed one the first follows
        // the last.
        if (!IsClosed) count++;
        (places, rights, bends, lefts, rightRooms) = (new Vector3[count], new Vector3[count], new float[count], new float[count], new float[count]);
        int from = 0;
        for (int i = 0; i < count; i++)
        {
            // Rounding could carry the last sample past the end.
            float at = MathF.Min(i * step, Length);
            while (from < points.Length - 2 && along[from + 1] <= at) from++;
            (RaceSplineData.Point a, RaceSplineData.Point b) = (points[from], points[from + 1]);
            float gap = along[from + 1] - along[from], share = (at - along[from]) / gap;
            // The curve runs from 0 to 1 over the gap, so the forwards are scaled by its metres.
            places[i] = Between(a.position, a.forward * gap, b.position, b.forward * gap, share);
            rights[i] = Vector3.Normalize(Vector3.Lerp(a.right, b.right, share));
            lefts[i] = float.Lerp(a.leftRoom, b.leftRoom, share);
            rightRooms[i] = float.Lerp(a.rightRoom, b.rightRoom, share);
        }
        // Comes last, since it reads the places on both sides of each sample.
        FindBends();
    }

    public bool IsClosed { get; }
    public float Length { get; }
    public int Count => places.Length;

    /// <summary>One over the radius, right bends above 0.</summary>
    public float Bend(float along) => At(bends, along);
    public float LeftRoom(float along) => At(lefts, along);
    public float RightRoom(float along) => At(rightRooms, along);

    public Vector3 Place(float along, float aside)
    {
        (int from, int to, float share) = Around(along);
        Vector3 place = Vector3.Lerp(places[from], places[to], share) + Vector3.Lerp(rights[from], rights[to], share) * aside;
        // Behind the finish of an open one it goes on straight.
        return !IsClosed && along > Length ? place + Forward(Length) * (along - Length) : place;
    }

    public Vector3 Right(float along) => rights[Around(along).From];

    public Vector3 Forward(float along)
    {
        (int from, int to, _) = Around(IsClosed ? along : Math.Clamp(along, 0, Length - step));
        // An open line is held one step before its end, or both samples would be the same and
        // leave no direction.
        return Vector3.Normalize(places[to] - places[from]);
    }

    /// <summary>From one place along it to another, the short way round.</summary>
    public float Ahead(float from, float to)
    {
        float far = to - from;
        if (!IsClosed) return far;
        // On a round of 1000 m, from 990 to 20 is -970 and becomes 30; from 20 to 990 becomes -30.
        far %= Length;
        return far > Length / 2 ? far - Length : far < -Length / 2 ? far + Length : far;
    }

    /// <summary>Somewhere on the whole line.</summary>
    public float Find(Vector3 place)
    {
        int nearest = 0;
        for (int i = 1; i < places.Length; i++)
            if ((places[i] - place).LengthSquared() < (places[nearest] - place).LengthSquared())
                nearest = i;
        return Refine(place, nearest);
    }

    /// <summary>Near where it was a moment ago, even where the line passes itself.</summary>
    public float Follow(Vector3 place, float last)
    {
        // Whoever moved further than the window gets a wrong place here and needs Find.
        int start = Around(last).From, nearest = start;
        for (int i = -Reach / 3; i <= Reach; i++)
        {
            int at = Wrap(start + i);
            if ((places[at] - place).LengthSquared() < (places[nearest] - place).LengthSquared()) nearest = at;
        }
        return Refine(place, nearest);
    }

    public float Aside(Vector3 place, float along) => Vector3.Dot(place - Place(along, 0), Right(along));

    float Refine(Vector3 place, int nearest)
    {
        // The neighbours give the direction, and the offset from the nearest sample is measured
        // along it. On a closed line, half a metre before the start becomes Length - 0.5; on an
        // open one the result may lie beyond either end.
        Vector3 way = places[Wrap(nearest + 1)] - places[Wrap(nearest - 1)];
        float along = nearest * step + Vector3.Dot(place - places[nearest], way) / MathF.Max(way.Length(), 0.01f);
        return IsClosed ? (along + Length) % Length : along;
    }

    float At(float[] values, float along)
    {
        (int from, int to, float share) = Around(along);
        return values[from] + (values[to] - values[from]) * share;
    }

    (int From, int To, float Share) Around(float along)
    {
        // A remainder keeps its sign, so a round is added for places before the start.
        float at = along / step;
        if (IsClosed) at = (at % places.Length + places.Length) % places.Length;
        else at = Math.Clamp(at, 0, places.Length - 1);
        int from = Math.Min((int)at, places.Length - 1);
        return (from, Wrap(from + 1), at - from);
    }

    /// <summary>
    /// Adds a single round, so i may lie at most one round below 0.
    /// </summary>
    int Wrap(int i) => IsClosed ? (i + places.Length) % places.Length : Math.Clamp(i, 0, places.Length - 1);

    void FindBends()
    {
        int reach = (int)MathF.Round(Smoothing / step);
        for (int i = 0; i < places.Length; i++)
        {
            // One chord back and one ahead, laid flat so that slopes don't count as bends. At an
            // open end one of them is zero, and so is the bend.
            Vector3 before = places[i] - places[Wrap(i - reach)], after = places[Wrap(i + reach)] - places[i];
            (before.Y, after.Y) = (0, 0);
            float cross = before.Z * after.X - before.X * after.Z;
            float turn = MathF.Atan2(cross, Vector3.Dot(before, after));
            // Angle over mean chord is one over the radius: 0.1 rad over 6 m makes 1/60.
            bends[i] = turn / MathF.Max((before.Length() + after.Length()) / 2, 1);
        }
    }

    /// <summary>
    /// Hermite curve: a at share 0, b at share 1, leaving and arriving along the two ways.
    /// </summary>
    static Vector3 Between(Vector3 a, Vector3 wayA, Vector3 b, Vector3 wayB, float share)
    {
        float t2 = share * share, t3 = t2 * share;
        return a * (2 * t3 - 3 * t2 + 1) + wayA * (t3 - 2 * t2 + share) + b * (3 * t2 - 2 * t3) + wayB * (t3 - t2);
    }
}
