namespace Kestrum;

/// <summary>Be in front before so much of the lap is over.</summary>
public sealed class Challenge_GetAheadAtLastPercent : ChallengeData
{
    /// <summary>Of the lap, 0 to 1: later it does not count.</summary>
    public float percent;
    public int place = 1;
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_GetAheadOnPercent(this);
}

public sealed class Challenge_GetAheadOnPercent(Challenge_GetAheadAtLastPercent _config) : RaceChallenge
{
    public override string ResultAsStr() => RLM.TranslateInsert("get_ahead_on_percent", $"{_config.percent * 100:0}");
    public override Reward GetReward() => _config.reward;

    protected override void OnPlaceChanged() => _completed |= Player.Place <= _config.place && _placeTracker.PlayerPercentOnTrack <= _config.percent;
}
