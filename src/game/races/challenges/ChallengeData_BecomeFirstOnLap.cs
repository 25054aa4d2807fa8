/*
 * Rewards taking the lead early enough: each change of the player's place is judged as it happens,
 * and one success is kept even if he falls back later.
 */
namespace Kestrum;

public sealed class ChallengeData_BecomeFirstOnLap : ChallengeData
{
    /// <summary>0 is the first lap.</summary>
    public int maxLapIndex;
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_BecomeFirstOnLap(this);
}

public sealed class Challenge_BecomeFirstOnLap(ChallengeData_BecomeFirstOnLap _config) : RaceChallenge
{
    public override string ResultAsStr() => RLM.TranslateInsert("become_first_on_lap", $"{_config.maxLapIndex + 1}");
    public override Reward GetReward() => _config.reward;

    /// <summary>
    /// With maxLapIndex 1, taking the lead while Lap is 0 or 1 counts.
    /// </summary>
    protected override void OnPlaceChanged() => _completed |= Player.Lap <= _config.maxLapIndex && Player.Place <= 1;
}
