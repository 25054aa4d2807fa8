namespace Kestrum;

/// <summary>Who sits where. The first seat is the driver's.</summary>
public sealed class CarSeats(CarView car)
{
    public SteeringWheelHandsTarget? GetSteeringWheelHandsTarget() =>
        car.Assembler?.GetCurrentPart(CarAssembler.PlaceId_SteeringWheel) is { Flags.IsInstalled: true } wheel ? wheel.Object.GetInTree<SteeringWheelHandsTarget>(includeInactive: true) : null;

    /// <summary>Meters from the middle of a cushion to its edge.</summary>
    const float HalfACushion = 0.25f;

    public List<CarSeat> seats = [];

    public bool HasDriver => seats is [{ Occupied: true }, ..];
    public string DriverName => seats is [var first, ..] ? first.playerId : "";

    /// <summary>The last free one; -1 when the car is full.</summary>
    public int GetNearestAvailableSeat() => seats.FindLastIndex(IsEmpty);

    /// <summary>Nobody sits there, and no luggage lies there.</summary>
    public bool IsEmpty(CarSeat seat) => !IsTaken(seat) && car.trunk?.HasLuggageOn(seat) != true;

    /// <summary>By a person or a toy.</summary>
    public bool IsTaken(CarSeat seat) => seat.Occupied || car.Accessories.toySocketList.Exists(socket => socket.toys.Count > 0 && Below(socket) == seat);

    /// <summary>Null for what hangs or stands elsewhere.</summary>
    public CarSeat? Below(AccessorySocket socket) =>
        socket.toySocketType == EToySocket.PassengerSeat ? seats.Find(seat => (seat.seat.Position - socket.Transform.Position).XZDistance2() < HalfACushion * HalfACushion) : null;

    public bool GetSeatState(int index)
    {
        if (index < seats.Count) return index >= 0 && IsEmpty(seats[index]);
        Clog.LogError($"index >= seats count: {index} >= {seats.Count}");
        return false;
    }

    public void TakeSeat(int seatIndex, string playerId) => (seats[seatIndex].playerId, seats[seatIndex].Occupied) = (playerId, true);

    public void FreeSeat(int seatIndex)
    {
        if (seatIndex >= 0 && seatIndex < seats.Count) (seats[seatIndex].playerId, seats[seatIndex].Occupied) = ("", false);
    }
}
