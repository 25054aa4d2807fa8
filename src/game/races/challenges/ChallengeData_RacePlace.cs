/*
 * Pays by the place the player holds at the end, entry 0 of the list being for the first. The
 * length of that list also sets how many places succeed and what the text asks for.
 */
namespace Kestrum;

public sealed class ChallengeData_RacePlace : ChallengeData, IChecked
{
    const int LastRewarded = 3;

    /// <summary>One for each of the first three places.</summary>
    public List<Reward> reward = [];

    public override IRaceChallenge GetChallenge() => new Challenge_RacePlace(this);

    void IChecked.Check(Complaints complaints)
    {
        if (reward.Count != LastRewarded) complaints.Add(nameof(reward), $"it needs {LastRewarded} rewards, one for each place");
    }
}

public sealed class Challenge_RacePlace(ChallengeData_RacePlace _config) : RaceChallenge
{
    /// <summary>
    /// Before Init there is no Player to ask, so GetReward then gives the last entry.
    /// </summary>
    int Place => _raceDataContainer == null ? _config.reward.Count : Player.Place;

    public override string ResultAsStr() => RLM.TranslateInsert("place_at_least", $"{_config.reward.Count}");

    /// <summary>Before the race it is all that one can get.</summary>
    public override string PayAsStr() => _raceDataContainer == null ? $"+{Money(_config.reward[^1])}–{Money(_config.reward[0])}" : base.PayAsStr();
    /// <summary>
    /// Of three rewards, place 2 takes entry 1, and place 5 is held to 3 and takes entry 2. An
    /// empty list makes Clamp throw.
    /// </summary>
    public override Reward GetReward() => _config.reward[Math.Clamp(Place, 1, _config.reward.Count) - 1];

    protected override bool Settle() => Player.Place <= _config.reward.Count;
}
