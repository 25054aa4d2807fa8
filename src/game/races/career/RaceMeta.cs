namespace Kestrum;

/// <summary>A race as it is announced: where, against whom, for how much.</summary>
public sealed class RaceMeta : Asset, IChecked
{
    const string Night = "night";

    /// <summary>For the first place; others learn less.</summary>
    public float experienceGiven;

    /// <summary>For each place, from the first on.</summary>
    public List<int> moneyReward = [];
    public int energyCost = 1;
    public ERaceType raceType;
    public int lapsCount = 1;

    /// <summary>Seconds; who needs longer has lost.</summary>
    public float timedRaceDuration;
    public List<ChallengeData> challenges = [];
    public ERaceSceneType scene;

    /// <summary>One of those that the place has, such as "dusk"; none leaves it as it is.</summary>
    public string light = "day";

    /// <summary>A sprint that leads past its own start.</summary>
    public bool trackIsLapBased;
    public RaceSplineData splineData = null!;
    public string racePathSceneName = "";

    /// <summary>From the back of the grid to its front.</summary>
    public List<RivalData> rivals = [];

    /// <summary>Whose races it is like, where it belongs to no career: so well do the others drive and wait.</summary>
    public LevelMeta? drivenAsAt;

    /// <summary>Of their host's skill the others show so much: less where there is little room to pass.</summary>
    public float ease = 1;

    public bool isNight => light == Night;

    /// <summary>Whoever has a good day here may have a bad one elsewhere.</summary>
    public int Luck => racePathSceneName.Sum(static letter => letter) + lapsCount;

    void IChecked.Check(Complaints complaints)
    {
        if (raceType == ERaceType.TimeRace != timedRaceDuration > 0) complaints.Add(nameof(timedRaceDuration), "a race against the clock needs its seconds, and no other race has them");
        if (raceType == ERaceType.LapRace && splineData is { IsClosed: false }) complaints.Add(nameof(splineData), "laps need a line that ends where it begins");
        if (raceType != ERaceType.LapRace && lapsCount != 1) complaints.Add(nameof(lapsCount), "only a lap race has more than one");
        if (moneyReward.Count == 0) complaints.Add(nameof(moneyReward), "the winner gets nothing; write at least one amount");
    }
}
