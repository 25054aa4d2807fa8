namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>None where nobody else drives.</summary>
    public TrafficController? trafficController;
}
