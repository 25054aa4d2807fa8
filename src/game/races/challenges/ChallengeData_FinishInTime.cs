/*
 * Rewards a finish under a time limit, judged once when the race is over.
 */
namespace Kestrum;

public sealed class ChallengeData_FinishInTime : ChallengeData
{
    /// <summary>Seconds.</summary>
    public float timeToBeat;
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_FinishInTime(this);
}

public sealed class Challenge_FinishInTime(ChallengeData_FinishInTime _config) : RaceChallenge
{
    /// <summary>
    /// The cast drops the fraction before the division: 95.7 reads 01:35, though Settle compares
    /// with the full 95.7.
    /// </summary>
    public override string ResultAsStr() => RLM.TranslateInsert("finish_in_time", $"{(int)_config.timeToBeat / 60:D2}:{(int)_config.timeToBeat % 60:D2}");
    public override Reward GetReward() => _config.reward;

    protected override bool Settle() => Player.IsFinished && Player.FinishTime < _config.timeToBeat;
}
