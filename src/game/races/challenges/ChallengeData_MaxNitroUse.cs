/*
 * Rewards a finish with no more than a set number of nitro uses, compared once at the end.
 */
namespace Kestrum;

public sealed class ChallengeData_MaxNitroUse : ChallengeData
{
    public int maxNitroUse;
    public Reward reward = new();

    public override IRaceChallenge GetChallenge() => new Challenge_MaxNitroUse(this);
}

public sealed class Challenge_MaxNitroUse(ChallengeData_MaxNitroUse _config) : RaceChallenge
{
    public override string ResultAsStr() => _config.maxNitroUse == 0 ? RLM.Translate("no_nitro_use") : RLM.TranslateInsert("max_nitro_use", $"{_config.maxNitroUse}");
    public override Reward GetReward() => _config.reward;

    /// <summary>
    /// Without IsFinished, a low count would be enough for whoever never arrives.
    /// </summary>
    protected override bool Settle() => Player.IsFinished && Player.NitroUsedCount <= _config.maxNitroUse;
}
