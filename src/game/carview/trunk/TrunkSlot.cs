namespace Kestrum;

/// <summary>Where a thing lies in a trunk.</summary>
public sealed class TrunkSlot
{
    public required Transform point { get; init; }

    /// <summary>Of what lies there.</summary>
    public required Vector3 Size { get; init; }

    /// <summary>Null in the trunk itself.</summary>
    public CarSeat? Seat { get; init; }

    /// <summary>What was put here last.</summary>
    public TrunkItem? Item { get; set; }

    /// <summary>That may lie elsewhere by now, or be gone.</summary>
    public bool IsFree => Item?.Slot != this;

    /// <summary>How high above its place another thing can stand on it, in meters; 0 where nothing should.</summary>
    public float Carries { get; init; }

    /// <summary>What it stands on; null on the floor.</summary>
    public TrunkSlot? On { get; set; }
}
