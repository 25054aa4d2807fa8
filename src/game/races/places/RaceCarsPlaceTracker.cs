namespace Kestrum;

/// <summary>Keeps the clock of a race, counts laps and knows who is where. It is stepped with the physics, so the same drive always ends the same.</summary>
public sealed partial class RaceCarsPlaceTracker : IRaceTimer, ILapsCounter, IRacePlaceTracker
{
    const int MostPointsAStep = 4;
    const float Rests = 1; // m/s

    /// <summary>Metres. Whoever passes the line's points farther away has left the course.</summary>
    const float FurthestAside = 25;

    bool isLap, isActive, isOver, isTimed;
    IRaceCar player = null!;
    List<IRaceCar> participants = [];
    float timeElapsed, sinceOver;

    public event Action? OnRaceOver;
    public event Action? OnLapsUpdated;

    public int TotalLapsCount { get; private set; } = 1;
    public int PlayerLapsCount => player.RaceData.Lap;
    public float RaceMaxTime { get; private set; }

    /// <summary>Seconds that he gets besides, which nobody is rewarded for.</summary>
    public float Grace { get; private set; }
    public float TimeLeft { get; private set; }
    public float PlayerPercentOnTrack => player.RaceData.Projection.percent;
    public RaceSplineData Spline { get; private set; } = null!;
    public RaceSplineProjector SplineProjector { get; private set; } = null!;
    public float TrackLength => Spline.totalLength;

    /// <summary>The first is the first.</summary>
    public List<IRaceCar> Participants => participants;

    public float GetTimeElapsed() => timeElapsed;
    public float GetTimeLeft() => TimeLeft;
    public bool IsOver() => !isActive || isOver;

    public void SetData(RaceSplineData data, int lapsCount, bool isLap)
    {
        (Spline, TotalLapsCount, this.isLap) = (data, lapsCount, isLap);
        SplineProjector = new RaceSplineProjector(data);
        SplineProjector.SetLapsAndTotalLength(lapsCount);
    }

    /// <summary>Everybody reads his place while he still waits on the grid.</summary>
    public void LineUp(List<IRaceCar> racers)
    {
        foreach (IRaceCar racer in racers)
        {
            RacerData data = racer.RaceData;
            (data.Head, data.Beside) = (racer.headPoint, float.PositiveInfinity);
            data.Projection = SplineProjector.GetProjectionWholeSpline(racer.headPoint, isLap);
            data.highestWaypointIndex = data.Projection.wpIndex;
            if (isLap)
            {
                // Just before the line is the end of a lap, not the beginning of one.
                if (data.Projection.percent < 0) (data.Projection.percent, data.highestWaypointIndex) = (data.Projection.percent + 1, Spline.points.Length - 1);
                data.ignoreFirstLap = data.Projection.percent >= 0.5f;
            }
            (data.OnRoadFor, data.SafeBefore) = (0, data.highestWaypointIndex);
            data.Times.Begin(data.Way, TotalLapsCount, TrackLength);
        }
        foreach ((int place, IRaceCar racer) in racers.Order(Comparer<IRaceCar>.Create(static (a, b) => Compare(a.RaceData, b.RaceData))).Index()) racer.RaceData.Place = place + 1;
    }

    /// <summary>The player comes first in the list; from then on it is sorted by places.</summary>
    public void BeginLapRace(List<IRaceCar> participants) => Begin(participants, 0);

    /// <summary>Drag races too.</summary>
    public void BeginSprintRace(List<IRaceCar> participants)
    {
        TotalLapsCount = 1;
        Begin(participants, 0);
    }

    public void BeginTimedRace(float totalTime, List<IRaceCar> participants, float grace = 0)
    {
        TotalLapsCount = 1;
        Begin(participants, totalTime);
        (Grace, TimeLeft) = (grace, totalTime + grace);
    }

    public IRaceCar Player => player;

    public void StopTracking() => isActive = false;

    public void Step(float seconds)
    {
        if (isActive && isOver) FollowLate(seconds);
        if (IsOver()) return;
        timeElapsed += seconds;
        if (isTimed) TimeLeft = MathF.Max(TimeLeft - seconds, 0);
        foreach (IRaceCar racer in participants)
            if (!racer.RaceData.IsFinished)
                Follow(racer);
        SortCars();
        AssignPlaces();
        if (player.RaceData.IsFinished || (isTimed && TimeLeft <= 0)) EndRace();
    }

    public void EndRace()
    {
        isOver = true;
        if (!player.RaceData.IsFinished) PutPlayerLast();
        ProjectFinishTimeForNotFinishedCars();
        OnRaceOver?.Invoke();
    }

    /// <summary>For those who test what comes after a race.</summary>
    public void ForcePlayerWin(bool win)
    {
        RacerData own = player.RaceData;
        (own.IsFinished, own.FinishTime) = (true, timeElapsed);
        participants.Remove(player);
        if (!win)
            foreach (IRaceCar racer in participants) (racer.RaceData.IsFinished, racer.RaceData.FinishTime) = (true, timeElapsed);
        participants.Insert(win ? 0 : participants.Count, player);
        AssignPlaces();
        EndRace();
    }

    void Begin(List<IRaceCar> racers, float totalTime)
    {
        foreach (IRaceCar racer in racers)
            racer.RaceData.LapTimes.Clear();
        (participants, player, isActive, isOver, timeElapsed, sinceOver) = (racers, racers[0], true, false, 0, 0);
        (isTimed, TimeLeft, RaceMaxTime) = (totalTime > 0, totalTime, totalTime);
        LineUp(racers);
        SortCars();
        for (int i = 0; i < racers.Count; i++) racers[i].RaceData.Place = i + 1;
    }

    void Follow(IRaceCar racer)
    {
        RacerData data = racer.RaceData;
        Vector3 head = racer.headPoint;
        Measure(data, head);
        bool crossed = data.IsOffCourse && ComeBack(data, head) || Advance(data, head);
        // Off the course, none of the points he could be near lies ahead of him: he stays where he left it.
        if (!data.IsOffCourse) data.Projection = SplineProjector.GetProjection(head, Near(data.highestWaypointIndex), allowOvershoot: false);
        if (crossed) CountLap(racer);
        if (racer == player) LookBack(data);
        if (IsAtRoad(data)) data.LeftBefore = data.highestWaypointIndex;
        data.Times.Note(data.Way, data.IsFinished ? data.FinishTime : timeElapsed + sinceOver, rests: racer.quorv is { } car && car.RB.Velocity.LengthSquared() < Rests * Rests);
    }

    /// <summary>Takes note of all points that he has passed. True when the line was among them.</summary>
    bool Advance(RacerData data, Vector3 head)
    {
        int last = Spline.points.Length - 1;
        for (int i = 0; i < MostPointsAStep && SplineProjector.DidPass(head, Near(data.highestWaypointIndex)); i++)
        {
            Vector3 passed = Spline.points[Near(data.highestWaypointIndex)].position;
            data.IsOffCourse = (passed - head).XZDistance2() > FurthestAside * FurthestAside;
            if (data.IsOffCourse) return false;
            data.highestWaypointIndex++;
            if ((data.highestWaypointIndex - 1) % last == 0 && data.highestWaypointIndex > 1) return true;
        }
        return false;
    }

    /// <summary>The last point of a closed line is the first again: whoever still has it ahead is at the end of a lap.</summary>
    int Near(int index)
    {
        int last = Spline.points.Length - 1;
        return isLap && index > last ? (index - 1) % last + 1 : Math.Min(index, last);
    }

    void CountLap(IRaceCar racer)
    {
        RacerData data = racer.RaceData;
        if (data.ignoreFirstLap)
        {
            data.ignoreFirstLap = false;
            return;
        }
        data.Lap++;
        float now = timeElapsed + sinceOver;
        data.LapTimes.Add(now - data.LastLapTime);
        data.LastLapTime = now;
        if (data.Lap >= TotalLapsCount)
        {
            (data.FinishTime, data.IsFinished) = (now - SinceLine(racer), true);
            racer.OffOnFinish();
        }
        if (racer == player) OnLapsUpdated?.Invoke();
    }

    /// <summary>Seconds since he really was at the line: fast cars are past it by half a metre when a step finds them there.</summary>
    float SinceLine(IRaceCar racer)
    {
        RaceSplineData.Point line = Spline.points[^1];
        float beyond = Vector3.Dot(racer.headPoint - line.position, line.forward), speed = racer.quorv is { } car ? MathF.Abs(car.speed) / 3.6f : 0;
        return speed < 1 ? 0 : Math.Clamp(beyond / speed, 0, 0.02f);
    }
}
