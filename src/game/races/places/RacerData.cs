namespace Kestrum;

/// <summary>How one car stands in the race: its place, its laps, and where it left the way.</summary>
public sealed class RacerData : RaceSplineUserData
{
    public event Action? OnPlaceChanged;

    public int NitroUsedCount;

    /// <summary>He left the way. Until he is back where he did, or has driven as far as the others, nothing counts.</summary>
    public bool IsOffCourse;

    /// <summary>He is on the way again, but has left out some of it.</summary>
    public bool HasCutAcross;

    /// <summary>Metres since he passed the last point of the way, and where he is now.</summary>
    public float Driven;

    /// <summary>Metres that he may be counted further beside the course, as long as he is not back on it.</summary>
    public float Gained;
    public Vector3 Head;

    /// <summary>Where he was last on the road: metres of the race. Beside it he has driven some metres since.</summary>
    public float LeftAt, Beside;

    /// <summary>The point that came next when he last was on the road or right beside it.</summary>
    public int LeftBefore;

    /// <summary>Metres that he has driven on the road since he was last beside it, and the point that came next when they last were enough to say that he gets on.</summary>
    public float OnRoadFor;
    public int SafeBefore;
    public readonly WayTimes Times = new();

    /// <summary>Seconds, of each lap that lies behind him.</summary>
    public readonly List<float> LapTimes = new(8);

    /// <summary>Laps that lie behind him, with the part of this one; below 0 before the start.</summary>
    public float Way => IsFinished ? Lap : ignoreFirstLap ? Projection.percent - 1 : Lap + Projection.percent;

    public void UpdatePlace(int newPlace)
    {
        Place = newPlace;
        OnPlaceChanged?.Invoke();
    }
}
