namespace Kestrum;

/// <summary>Where the game finds others.</summary>
public sealed class OnlineConfig : Asset
{
    public const string File = "config/online";

    /// <summary>Keeps accounts and garages for several players. Without one they lie beside the saves of this computer.</summary>
    public string server = "";
}
