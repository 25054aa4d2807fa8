namespace Kestrum;

/// <summary>How far somebody is in a race.</summary>
public class RaceSplineUserData
{
    /// <summary>Seconds since the start.</summary>
    public float FinishTime, LastLapTime;

    /// <summary>1 is the first.</summary>
    public int Place;

    /// <summary>Completed ones.</summary>
    public int Lap;
    public bool IsFinished;

    /// <summary>He began behind the line, and crosses it once before his first lap begins.</summary>
    public bool ignoreFirstLap;

    /// <summary>The point of the line that he passes next; it grows from lap to lap.</summary>
    public int highestWaypointIndex;
    public SplineProjection Projection;

    public void Refresh()
    {
        FinishTime = LastLapTime = 0;
        IsFinished = ignoreFirstLap = false;
        highestWaypointIndex = Place = Lap = 0;
    }
}
