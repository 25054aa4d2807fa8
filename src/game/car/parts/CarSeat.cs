namespace Kestrum;

/// <summary>A seat of a car, and who sits on it.</summary>
[Authored]
public sealed class CarSeat
{
    public Transform seat = null!;

    /// <summary>Who sits there; empty when it is free.</summary>
    [NotAuthored] public string playerId = "";
    [NotAuthored] public bool Occupied;
}
