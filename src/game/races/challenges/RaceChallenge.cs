/*
 * Carries a challenge through one race. Init ties it to the player's RacerData, OnPlaceChanged may
 * set _completed on the way, and CheckCompleteCondition stores what Settle decides.
 */
namespace Kestrum;

/// <summary>What all challenges share. Some watch how the player's place changes, the others look once at the end.</summary>
public abstract class RaceChallenge : IRaceChallenge
{
    protected bool _completed;
    protected IRacePlaceTracker _placeTracker = null!;
    protected RaceDataContainer? _raceDataContainer;

    /// <summary>
    /// Only valid after Init; before that the container is null and this throws.
    /// </summary>
    protected RacerData Player => _raceDataContainer!.playerRaceCar.RaceData;

    public virtual bool Init(IRacePlaceTracker placeTracker, RaceDataContainer raceDataContainer)
    {
        (_placeTracker, _raceDataContainer) = (placeTracker, raceDataContainer);
        // CheckCompleteCondition undoes this; until then RacerData holds on to the challenge.
        Player.OnPlaceChanged += OnPlaceChanged;
        return true;
    }

    public bool CheckCompleteCondition()
    {
        // From here on a change of place can no longer alter the result.
        Player.OnPlaceChanged -= OnPlaceChanged;
        return _completed = Settle();
    }

    public bool IsCompleted() => _completed;
    public string GetId() => GetType().Name;
    public abstract string ResultAsStr();
    public abstract Reward GetReward();
    public virtual string PayAsStr() => $"+{Money(GetReward())}";

    protected static string Money(Reward reward) => reward.money.ToString("N0", RLM.Culture);
    protected virtual void OnPlaceChanged() { }
    /// <summary>
    /// By default what was gathered on the way stands; an override replaces it with its own
    /// verdict.
    /// </summary>
    protected virtual bool Settle() => _completed;
}
