/*
 * Projects a position onto the tangent of the nearest point still ahead of it, and tells when a
 * point is passed. Both projections end in Project, differing in the points searched and how
 * percent is bounded. SetLapsAndTotalLength alone changes state, writing into the RaceSplineData
 * it was given.
 */
namespace Kestrum;

/// <summary>Finds places on the line of a race.</summary>
public sealed class RaceSplineProjector(RaceSplineData data)
{
    const int IterationsToCountFactor = 4;

    public RaceSplineData data { get; } = data;

    RaceSplineData.Point[] Points => data.points;
    int Last => data.points.Length - 1;

    public void SetLapsAndTotalLength(int lapsCount)
    {
        data.lapsCount = lapsCount;
        data.totalLengthWithLaps = data.totalLength * lapsCount;
    }

    public SplineProjection GetProjectionWholeSpline(Vector3 position, bool looped) => Project(position, 0, Last, looped);

    /// <summary>With overshoot anywhere on the line, else only near the point that was reached.</summary>
    public SplineProjection GetProjection(Vector3 position, int highestWpIndex, bool allowOvershoot)
    {
        if (allowOvershoot) return GetProjectionWholeSpline(position, looped: true);
        // Five points at most, from two back: index 10 searches 8 to 12, so another stretch
        // passing close by cannot be chosen.
        int start = highestWpIndex < 0 ? 0 : Math.Clamp(Math.Min(highestWpIndex, Last) - 2, 0, Last);
        return Project(position, start, Math.Min(start + IterationsToCountFactor, Last), looped: false);
    }

    /// <summary>Whether a place is level with a point, or beyond it.</summary>
    public bool DidPass(Vector3 position, int pointIndex)
    {
        // A closed line ends on its first point, so index Last tests point 0.
        RaceSplineData.Point point = Points[data.IsClosed ? pointIndex % Last : Math.Min(pointIndex, Last)];
        return Vector3.Dot(point.position - position, point.forward) <= 0;
    }

    SplineProjection Project(Vector3 position, int first, int last, bool looped)
    {
        // Kept when no searched point lies ahead, even if Last is outside the range.
        int chosen = Last;
        float least = float.MaxValue;
        for (int i = first; i <= last; i++)
        {
            Vector3 to = Points[i].position - position;
            if (Vector3.Dot(to, Points[i].forward) < 0) continue;
            float away = to.X * to.X + to.Z * to.Z;
            if (away < least) (chosen, least) = (i, away);
        }
        RaceSplineData.Point point = Points[chosen];
        // 30 m before a point at 0.5 of 1000 m gives 0.47. Looped keeps the sign, so just before
        // the start it is negative, which LineUp relies on.
        float ahead = Vector3.Dot(point.position - position, point.forward), percent = point.percent - ahead / data.totalLength;
        return new SplineProjection
        {
            wpIndex = chosen, position = point.position - point.forward * ahead, forward = point.forward, right = point.right,
            vecToPoint = point.position - position, percent = looped ? percent % 1 : Math.Clamp(percent, 0, 1),
        };
    }
}
