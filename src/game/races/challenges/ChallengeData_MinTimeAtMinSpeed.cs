/*
 * Rewards keeping up a speed for long enough in one go. Init asks the race container for a stretch
 * at minSpeed, and Settle compares its longest run once the race is over.
 */
namespace Kestrum;

public sealed class ChallengeData_MinTimeAtMinSpeed : ChallengeData
{
    /// <summary>In km/h, and seconds without a break.</summary>
    public float minSpeed, minTime;
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_MinTimeAtMinSpeed(this);
}

public sealed class Challenge_MinTimeAtMinSpeed(ChallengeData_MinTimeAtMinSpeed _config) : RaceChallenge
{
    SpeedStretch? stretch;

    public override string ResultAsStr() => RLM.TranslateInsert2("min_time_at_speed", _config.minTime.ToString(RLM.Culture), _config.minSpeed.ToString(RLM.Culture));
    public override Reward GetReward() => _config.reward;

    public override bool Init(IRacePlaceTracker placeTracker, RaceDataContainer raceDataContainer)
    {
        // It stores the container that Player reads; without it CheckCompleteCondition would fail
        // on null.
        base.Init(placeTracker, raceDataContainer);
        stretch = raceDataContainer.WatchSpeed(_config.minSpeed);
        return true;
    }

    /// <summary>
    /// A run exactly as long as minTime counts, and arriving is not required.
    /// </summary>
    protected override bool Settle() => stretch?.Longest >= _config.minTime;
}
