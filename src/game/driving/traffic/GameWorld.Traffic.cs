namespace Kestrum;

/// <summary>The cars of the town.</summary>
public interface IWithTraffic : IHanded<IWithTraffic>
{
    static IWithTraffic IHanded<IWithTraffic>.ToHand => GameWorld.GetOrMake();

    TrafficController? trafficController { get; }
}

public sealed partial class GameWorld : IWithTraffic
{
    /// <summary>None where nobody else drives.</summary>
    public TrafficController? trafficController { get; set; }
}
