namespace Kestrum;

/// <summary>Whether the player was asked how he likes the game.</summary>
[SavedAs("Nodrix.RateUsData")]
public sealed class RateUsData
{
    /// <summary>In minutes.</summary>
    public const int NextShowDelay = 15;

    public bool didShow, didAccept;
    public DateTimeData? nextShowTime;
}
