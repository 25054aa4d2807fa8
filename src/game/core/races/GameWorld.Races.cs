namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>None where no race can be held.</summary>
    public IRaceHost? raceHost;
}
