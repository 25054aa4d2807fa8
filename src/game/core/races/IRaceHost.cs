namespace Kestrum;

/// <summary>Holds races right where the player is, in the car he sits in, and leaves him on the road afterwards.</summary>
public interface IRaceHost
{
    /// <summary>False when it cannot be held now; then nobody hears of an end.</summary>
    /// <param name="ended">Gets the player's place; 0 when he gave up.</param>
    bool TryStart(string race, Action<int> ended);

    /// <summary>Whether somebody of the town drives along.</summary>
    bool IsRacer(string race, string person);
}
