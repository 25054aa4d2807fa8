namespace Kestrum;

public sealed class RacerData : RaceSplineUserData
{
    public event Action? OnPlaceChanged;

    public int NitroUsedCount;

    /// <summary>He left the way and has to come back to where he did; until then nothing counts.</summary>
    public bool IsOffCourse;

    public void UpdatePlace(int newPlace)
    {
        Place = newPlace;
        OnPlaceChanged?.Invoke();
    }
}
