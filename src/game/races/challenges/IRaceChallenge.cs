namespace Kestrum;

public interface IRaceChallenge
{
    bool Init(IRacePlaceTracker placeTracker, RaceDataContainer raceDataContainer);

    /// <summary>Once, when the race is over.</summary>
    bool CheckCompleteCondition();
    bool IsCompleted();

    /// <summary>Tells what is to be done; it can be asked before any race.</summary>
    string ResultAsStr();
    Reward GetReward();

    /// <summary>What it is worth, as one reads it.</summary>
    string PayAsStr();
    string GetId();
}
