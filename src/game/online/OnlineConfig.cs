namespace Kestrum;

/// <summary>Where the game finds others.</summary>
public sealed class OnlineConfig : Asset
{
    public const string File = "config/online";

    /// <summary>Keeps accounts and garages for several players. Without one they lie beside the saves of this computer.</summary>
    public string server = "";

    /// <summary>Whoever leaves out the beginning means the safe one.</summary>
    public string Address => server == "" || server.Contains("://") ? server : $"https://{server}";
}
