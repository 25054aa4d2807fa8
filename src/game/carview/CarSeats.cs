namespace Kestrum;

/// <summary>Who sits where. The first seat is the driver's.</summary>
public sealed class CarSeats(CarView car)
{
    public SteeringWheelHandsTarget? GetSteeringWheelHandsTarget() =>
        car.Assembler?.GetCurrentPart(CarAssembler.PlaceId_SteeringWheel) is { Flags.IsInstalled: true } wheel ? wheel.Object.GetInTree<SteeringWheelHandsTarget>(includeInactive: true) : null;

    public List<CarSeat> seats = [];

    public bool HasDriver => seats is [{ Occupied: true }, ..];
    public string DriverName => seats is [var first, ..] ? first.playerId : "";

    /// <summary>The last free one; -1 when the car is full.</summary>
    public int GetNearestAvailableSeat() => seats.FindLastIndex(static seat => !seat.Occupied);

    public bool GetSeatState(int index)
    {
        if (index < seats.Count) return index >= 0 && !seats[index].Occupied;
        Clog.LogError($"index >= seats count: {index} >= {seats.Count}");
        return false;
    }

    public void TakeSeat(int seatIndex, string playerId) => (seats[seatIndex].playerId, seats[seatIndex].Occupied) = (playerId, true);

    public void FreeSeat(int seatIndex)
    {
        if (seatIndex >= 0 && seatIndex < seats.Count) (seats[seatIndex].playerId, seats[seatIndex].Occupied) = ("", false);
    }
}
