namespace Kestrum;

/// <summary>How a race ended for the player, and what he got for it. It is already his: pages only show it.</summary>
public sealed record RaceResult
{
    public required int Place { get; init; }

    /// <summary>Seconds.</summary>
    public required float Time { get; init; }

    /// <summary>Seconds; none where there is only one lap.</summary>
    public IReadOnlyList<float> LapTimes { get; init; } = [];

    /// <summary>False when he gave up, or the time ran out.</summary>
    public required bool HasArrived { get; init; }
    public bool IsWon => HasArrived && Place == 1;

    /// <summary>The key of what one says of it.</summary>
    public string Verdict => !HasArrived ? "race_time_up" : Place switch { 1 => "1st place", 2 => "2nd place", 3 => "3rd place", _ => "race_last_place" };

    public float Money { get; init; }
    public float ChallengeMoney { get; init; }
    public float Experience { get; init; }
    public float ExperienceBefore { get; init; }
    public int LevelBefore { get; init; }
    public int LevelAfter { get; init; }

    /// <summary>He had never won this race before.</summary>
    public bool IsFirstWin { get; init; }

    /// <summary>His fastest on this race, and not his first.</summary>
    public bool IsBestTime { get; init; }
    public bool HasOpenedLevel { get; init; }

    /// <summary>With this race the last one of the career is won.</summary>
    public bool HasWonCareer { get; init; }

    /// <summary>What came off his car on the way, as that car calls it.</summary>
    public IReadOnlyCollection<string> LostParts { get; init; } = [];

    /// <summary>It comes home whole all the same, and somebody has to be thanked for it.</summary>
    public bool IsDented { get; init; }

    /// <summary>For who has a sponsor double the money; null when there was none.</summary>
    public OnceMore? OnceMore { get; init; }
}
