namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>None where no race can be held.</summary>
    public IRaceHost? raceHost;

    /// <summary>The race that is prepared, runs or has just ended; null otherwise.</summary>
    public IRace? raceNow { get; set; }

    /// <summary>All races of this level of the career are won. A level without any has never been looked at.</summary>
    public bool IsLevelWon(int level) =>
        ds.GetData<CareerData>() is { chapters: [{ levels: var levels }, ..] } && level < levels.Count && levels[level].races is { Count: > 0 } races && races.TrueForAll(static race => race.IsCompleted);
}
