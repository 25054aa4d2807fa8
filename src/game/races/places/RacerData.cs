namespace Kestrum;

/// <summary>How one car stands in the race: its place, its laps, and where it left the way.</summary>
public sealed class RacerData : RaceSplineUserData
{
    public event Action? OnPlaceChanged;

    public int NitroUsedCount;

    /// <summary>He left the way and has to come back to where he did; until then nothing counts.</summary>
    public bool IsOffCourse;

    /// <summary>Laps that lie behind him, with the part of this one; below 0 before the start.</summary>
    public float Way => IsFinished ? Lap : ignoreFirstLap ? Projection.percent - 1 : Lap + Projection.percent;

    public void UpdatePlace(int newPlace)
    {
        Place = newPlace;
        OnPlaceChanged?.Invoke();
    }
}
