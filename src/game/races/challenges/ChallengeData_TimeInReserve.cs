namespace Kestrum;

public sealed class ChallengeData_TimeInReserve : ChallengeData
{
    /// <summary>Seconds that are left on the clock.</summary>
    public float minTimeInReserve;
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_TimeInReserve(this);
}

public sealed class Challenge_TimeInReserve(ChallengeData_TimeInReserve _config) : RaceChallenge
{
    public override string ResultAsStr() => RLM.TranslateInsert("time_in_reserve", _config.minTimeInReserve.ToString(RLM.Culture));
    public override Reward GetReward() => _config.reward;

    /// <summary>By the hundredths that he reads at the end.</summary>
    protected override bool Settle() => Player.IsFinished && _placeTracker.RaceMaxTime - MathF.Floor(Player.FinishTime * 100) / 100 >= _config.minTimeInReserve;
}
