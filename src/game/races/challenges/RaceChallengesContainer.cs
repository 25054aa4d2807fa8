/*
 * Builds a race's challenges from its meta in Init and hands each the tracker and race data;
 * Complete then makes them check their conditions, which must come before GetTotalReward, since
 * that sums the money of completed ones alone.
 */
namespace Kestrum;

/// <summary>The challenges of one race.</summary>
public sealed class RaceChallengesContainer(IRacePlaceTracker placeTracker, RaceDataContainer raceDataContainer)
{
    public List<IRaceChallenge> ChallengeList { get; private set; } = [];

    public void Init(RaceMeta raceMeta)
    {
        ChallengeList = [.. raceMeta.challenges.Select(static challenge => challenge.GetChallenge())];
        foreach (IRaceChallenge challenge in ChallengeList) challenge.Init(placeTracker, raceDataContainer);
    }

    public void Complete()
    {
        foreach (IRaceChallenge challenge in ChallengeList) challenge.CheckCompleteCondition();
    }

    public float GetTotalReward() => ChallengeList.Where(static challenge => challenge.IsCompleted()).Sum(static challenge => challenge.GetReward().money);
}
