/*
 * Rewards standing first: each change of place overwrites the result, so the latest one before
 * CheckCompleteCondition decides.
 */
namespace Kestrum;

public sealed class ChallengeData_NoFallBelowPlace : ChallengeData
{
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_NoFallBelowPlace(this);
}

public sealed class Challenge_NoFallBelowPlace(ChallengeData_NoFallBelowPlace _config) : RaceChallenge
{
    public override string ResultAsStr() => RLM.Translate("dont_fall_below_first_place");
    public override Reward GetReward() => _config.reward;

    protected override void OnPlaceChanged() => _completed = Player.Place == 1;
}
