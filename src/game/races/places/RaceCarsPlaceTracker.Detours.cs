namespace Kestrum;

/// <summary>Who may go on from where he comes back to the course.</summary>
public sealed partial class RaceCarsPlaceTracker
{
    const float LongestStep = 5; // metres; whoever is put back on the road did not drive there
    const float FurthestSeen = 70, LongestGain = 10; // metres
    const float AsFar = 0.95f;
    const float Kerb = 0.6f, Storey = 2.5f; // metres
    const float MostSaved = 12; // metres: whoever clips a pavement saves less
    const float GetsOn = 25; // metres
    const float Verge = 4; // metres: who slipped off and drives along it has not left the road

    /// <summary>Between houses one is as fast as on the road, so no way behind them may be shorter. In open country the ground holds back whoever cuts a bend.</summary>
    public bool KeepsToStreets { get; set; }

    /// <summary>Where on the way somebody drives, whether it counts or not: round the next corner back, the way leads elsewhere.</summary>
    public SplineProjection FindOnWay(RacerData data) =>
        (data.Projection.position - data.Head).XZDistance2() < FurthestAside * FurthestAside ? data.Projection : SplineProjector.GetProjectionWholeSpline(data.Head, isLap);

    /// <summary>So far beside the way that the nearest piece of it may be one that he comes to much later, or in a yard below it.</summary>
    public bool IsFarOff(RacerData data)
    {
        Vector3 away = FindOnWay(data).position - data.Head;
        return away.XZDistance2() > FurthestAside * FurthestAside || away.Y > Storey;
    }

    /// <summary>On the asphalt, and not only near it.</summary>
    public bool IsOnRoad(RacerData data) => !data.IsOffCourse && BesideRoad(data.Projection, data) < 0;

    /// <summary>How far from the asphalt, in metres; 0 on it.</summary>
    public float BesideRoad(RacerData data) => MathF.Max(BesideRoad(FindOnWay(data), data), 0);

    float BesideRoad(SplineProjection way, RacerData data)
    {
        RaceSplineData.Point near = Spline.points[way.wpIndex];
        float aside = Vector3.Dot(data.Head - way.position, near.right);
        return MathF.Max(aside - near.rightRoom, -aside - near.leftRoom) - Kerb;
    }

    /// <summary>
    /// Always to where he left the road, whatever he did since: whoever may come back anywhere else never knows on which side of a bend.
    /// No lap is undone.
    /// </summary>
    public RaceSplineData.Point TakeBack(RacerData data)
    {
        int last = Spline.points.Length - 1;
        data.highestWaypointIndex = Math.Max(data.LeftBefore, (data.highestWaypointIndex - 1) / last * last + 1);
        (data.IsOffCourse, data.HasCutAcross, data.Driven) = (false, false, 0);
        return Before(data.highestWaypointIndex);
    }

    /// <summary>Where he last got on well. A street that he only flies across is none on which he drives.</summary>
    public RaceSplineData.Point LastSafe(RacerData data) => Before(Math.Min(data.SafeBefore, data.highestWaypointIndex));

    /// <summary>He was put further back, at this share of a lap. No lap is undone.</summary>
    public void GoOnFrom(RacerData data, float share)
    {
        int last = Spline.points.Length - 1, first = (data.highestWaypointIndex - 1) / last * last + 1;
        if (share - Before(data.highestWaypointIndex).percent > 0.5f) share--;
        while (data.highestWaypointIndex > first && Before(data.highestWaypointIndex).percent > share) data.highestWaypointIndex--;
        data.LeftBefore = data.SafeBefore = data.highestWaypointIndex;
    }

    RaceSplineData.Point Before(int index) => Spline.points[Near(Math.Max(index - 1, 0))];

    void Measure(RacerData data, Vector3 head)
    {
        float moved = (head - data.Head).XZDistance();
        data.Beside = moved < LongestStep ? data.Beside + moved : float.PositiveInfinity; // whoever was put there has left nothing out
        // Driving to and fro leads nowhere.
        if (moved < LongestStep) data.Driven = data.IsOffCourse ? data.Driven + moved : (head - Before(data.highestWaypointIndex).position).XZDistance();
        data.OnRoadFor = moved < LongestStep ? data.OnRoadFor + moved : 0;
        data.Gained = MathF.Min(data.Gained + moved, LongestGain);
        data.Head = head;
    }

    /// <summary>Who flew off and drove at least as far as the others left nothing out, and is as far as them also while he is still beside the course. True when the line was on his way.</summary>
    bool ComeBack(RacerData data, Vector3 head)
    {
        const float near = FurthestAside * FurthestAside;
        int last = Spline.points.Length - 1, from = data.highestWaypointIndex, to = isLap ? from + last / 2 : last, nearest = -1;
        float least = FurthestSeen * FurthestSeen;
        data.HasCutAcross = false;
        for (int index = from; index <= to && !data.HasCutAcross; index++)
        {
            float away = (Spline.points[Near(index)].position - head).XZDistance2();
            if (away >= least) continue;
            if (index == from || LeastBetween(from, index + 1) <= data.Driven) (nearest, least) = (index, away);
            else data.HasCutAcross = away < near && least >= near;
        }
        if (nearest < 0) return false;
        bool isBack = least < near, hasCrossed = from > 0 && (nearest - 1) / last > (from - 1) / last;
        if (!isBack && (nearest == from || hasCrossed)) return false; // nobody crosses the line from that far
        // Behind the houses of a corner another street is suddenly nearer. He comes there no sooner than he drives.
        if (!isBack && LeastBetween(from, from + 1) is var gain)
        {
            if (gain > data.Gained) return false;
            (nearest, data.Gained) = (from + 1, data.Gained - gain);
        }
        (data.highestWaypointIndex, data.IsOffCourse) = (nearest, !isBack);
        if (isBack) return hasCrossed;
        data.Driven -= LeastBetween(from, nearest);
        RaceSplineData.Point beside = Spline.points[Near(nearest)];
        data.Projection = new SplineProjection
        {
            wpIndex = Near(nearest), position = beside.position, forward = beside.forward, right = beside.right, vecToPoint = beside.position - head, percent = beside.percent,
        };
        return false;
    }

    /// <summary>Whoever is on the road again has either driven as far as the way is, or cut across.</summary>
    void LookBack(RacerData data)
    {
        if (!IsOnRoad(data))
        {
            data.OnRoadFor = 0;
            return;
        }
        if (data.OnRoadFor > GetsOn) data.SafeBefore = data.highestWaypointIndex;
        // No detour on the road makes up for it.
        if (HasLeftOut(data)) (data.IsOffCourse, data.HasCutAcross, data.Beside) = (true, true, float.NegativeInfinity);
        else (data.LeftAt, data.Beside) = (data.Way * TrackLength, 0);
    }

    /// <summary>On it, or on the pavement beside it, with nothing left out.</summary>
    public bool IsAtRoad(RacerData data) => !data.IsOffCourse && BesideRoad(data.Projection, data) < Verge && !HasLeftOut(data);

    bool HasLeftOut(RacerData data) => KeepsToStreets && data.Way * TrackLength - data.LeftAt - data.Beside > MostSaved;

    /// <summary>Metres that one has to drive from where one point is next to where the other is.</summary>
    float LeastBetween(int next, int later)
    {
        float share = Before(later).percent - Before(next).percent;
        return (share < 0 ? share + 1 : share) * TrackLength * AsFar;
    }
}
