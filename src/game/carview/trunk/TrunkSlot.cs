namespace Kestrum;

/// <summary>Where a thing lies in a trunk.</summary>
public sealed class TrunkSlot
{
    public required Transform point { get; init; }
    public int itemsCount;
}
