namespace Kestrum;

/// <summary>Tells the player how a race ended. All that it shows has been paid already.</summary>
public abstract class RaceFinishPage : Component
{
    /// <summary>Until he has read it.</summary>
    public abstract Task Show(RaceDataContainer race, CancellationToken token);
}
