namespace Kestrum;

/// <summary>Where a thing lies in a trunk.</summary>
public sealed class TrunkSlot
{
    public required Transform point { get; init; }

    /// <summary>Of what lies there.</summary>
    public required Vector3 Size { get; init; }

    /// <summary>Null in the trunk itself.</summary>
    public CarSeat? Seat { get; init; }
    public int itemsCount;
}
