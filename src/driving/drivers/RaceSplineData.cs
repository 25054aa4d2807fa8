namespace Kestrum;

/// <summary>The line of a race from its start to its finish, on the asphalt. On a closed one the last point is the first again.</summary>
public sealed class RaceSplineData : Asset, IChecked
{
    const float Closest = 2.5f, Farthest = 9.5f, Straightest = 0.9f;
    const float LaneApart = 12, SameLane = 60; // metres


    public Point[] points = [];

    /// <summary>Of one pass along the points, in metres.</summary>
    public float totalLength;

    /// <summary>Both follow from the race that is driven on it.</summary>
    [NotAuthored] public int lapsCount = 1;
    [NotAuthored] public float totalLengthWithLaps = 100;

    public bool IsClosed => points.Length > 2 && points[0].position == points[^1].position;

    /// <summary>Whoever drives takes the nearest point for where he is, so none may lie far off, lead back or beside another part of the way.</summary>
    void IChecked.Check(Complaints complaints)
    {
        if (points.Length < 3)
        {
            complaints.Add(nameof(points), "a way needs at least three points");
            return;
        }
        if ((points[0].percent, points[^1].percent) != (0, 1)) complaints.Add(nameof(points), "the way is 0 percent long at its first point and 100 at its last");
        for (int i = 1; i < points.Length; i++)
        {
            (Point from, Point to) = (points[i - 1], points[i]);
            Vector3 step = to.position - from.position;
            if (step.Length() is < Closest or > Farthest) complaints.Add(nameof(points), $"point {i} is {step.Length():0.0} m from the one before; keep to {Closest} to {Farthest}");
            else if (Vector3.Dot(step / step.Length(), from.forward) < Straightest || to.percent <= from.percent) complaints.Add(nameof(points), $"the way leads back at point {i}");
            else if (FindNeighbor(i) is var other and > 0) complaints.Add(nameof(points), $"points {i} and {other} are {LaneApart} m apart or less, though the way between them is long");
        }
    }

    int FindNeighbor(int of)
    {
        for (int i = 0; i < of; i++)
        {
            float between = (points[of].percent - points[i].percent) * totalLength;
            if (IsClosed) between = MathF.Min(between, totalLength - between);
            if (between > SameLane && (points[of].position - points[i].position).XZDistance2() < LaneApart * LaneApart) return i;
        }
        return -1;
    }

    [Authored]
    public struct Point
    {
        public Vector3 position;
        public Vector3 forward;
        public Vector3 right;

        /// <summary>How much of the way lies behind, 0 to 1.</summary>
        public float percent;

        /// <summary>Metres of road to both sides: as far as the middle of the line may be from a kerb or a parked car.</summary>
        public float leftRoom, rightRoom;
    }
}
