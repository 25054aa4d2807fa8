namespace Kestrum;

public sealed partial class NpcController : ILateFrame
{
    const float BesideCar = 2, HighestStep = 2;
    const float AtDoor = 1.35f, OpensDoor = 0.5f, SitsDown = 0.6f, BendsAt = 0.3f; // metres, seconds, share of the way
    const float RoundCar = 3.2f, BeforeGarage = 8, LongestWalkToCar = 15, DrivesOff = 1; // metres, seconds, metres a second

    /// <summary>From where he sits to the floor below his hips, as the movement has it.</summary>
    static readonly Vector3 belowSeat = new(0, -0.29f, 0.07f);

    Transform? seatPoint;

    // From beside the car, where he gets in, to his seat: 0 to 1.
    (Vector3 Place, Quaternion Turn) standsAt;
    float isSeated;

    /// <summary>After what one sees of the car has moved, with its seats: at full speed he would sit on the bumper.</summary>
    public override int FrameOrder => 15;

    /// <summary>Moves along without hanging on the car: it would take his head for the driver's.</summary>
    public void LateFrame(float seconds)
    {
        if (!npcState.Flags.IsInCar) return;
        if (seatPoint.IsAlive()) Transform.SetPose(Vector3.Lerp(standsAt.Place, seatPoint.PointToWorld(belowSeat), isSeated), Quaternion.Slerp(standsAt.Turn, seatPoint.Rotation, isSeated));
        else TryExitCar();
    }

    void TrySitIntoStagedCar()
    {
        npcState.Flags.StagedToSitInCar = false;
        if (!npcState.stagedCar.IsAlive() || SeatIn(npcState.stagedCar) >= 0) return;
        // The first one is the driver's.
        int seat = npcState.stagedCar.Seats.seats.FindIndex(1, npcState.stagedCar.Seats.IsEmpty);
        if (seat > 0) StartRoutine(GetIn(npcState.stagedCar, seat));
        else Remark("msg_seat_taken");
    }

    int SeatIn(CarView car) => car.Seats.seats.FindIndex(seat => seat.playerId == entityUID);

    IEnumerator<Wait> GetIn(CarView car, int seat)
    {
        car.Seats.TakeSeat(seat, entityUID);
        yield return Wait.For(WalkTo(car));
        if (!car.IsAlive()) yield break;
        SitIntoCar(car, seat);
        DoorCarPart? door = car.Doors.GetRightDoor(isRear: seat > 1) is { Flags.IsInstalled: true } right ? right : null;
        door?.ForceOpen();
        yield return Wait.Seconds(OpensDoor);
        while (isSeated < 1)
        {
            if (!npcState.Flags.IsInCar) yield break;
            float before = isSeated;
            isSeated = MathF.Min(isSeated + Stage.Clock.FrameSeconds / SitsDown, 1);
            if (before <= BendsAt && isSeated > BendsAt) AnimateLooped("Sit Car");
            yield return Wait.Frame;
        }
        if (!car.IsAlive()) yield break;
        door?.ForceClose();
        car.Doors.UpdateDoorStates();
    }

    /// <summary>Round it, to the side where he gets in. Nobody has to wait for him: whoever drives off finds him in it.</summary>
    IEnumerator<Wait> WalkTo(CarView car)
    {
        MovementAgent legs = Object.GetOrAdd<MovementAgent>();
        AnimateLooped("");
        Vector3 from = car.Transform.PointToLocal(Transform.Position);
        float end = from.Z < 0 ? -RoundCar : RoundCar;
        (float Aside, float Ahead)[] way =
            car.State.isInsideGarage ? [(0, MathF.CopySign(BeforeGarage, end)), (AtDoor, end), (AtDoor, 0)]
            : from.X >= AtDoor ? [(AtDoor, 0)]
            : MathF.Abs(from.Z) >= RoundCar ? [(AtDoor, end), (AtDoor, 0)]
            : [(-BesideCar, end), (AtDoor, end), (AtDoor, 0)];
        float walked = 0;
        foreach ((float aside, float ahead) in way)
            while (car.IsAlive() && car.Rb.Velocity.LengthSquared() < DrivesOff * DrivesOff && walked < LongestWalkToCar)
            {
                if (state.flags.isTalking) legs.StopMoving();
                else if (!legs.TryMoveToApproachPoint(PlaceBeside(car, aside, ahead), -car.Transform.Right.XZPlane())) break;
                else walked += Stage.Clock.FrameSeconds;
                yield return Wait.Frame;
            }
        legs.StopMoving();
    }

    void SitIntoCar(CarView car, int seat)
    {
        npcState.Flags.IsInCar = true;
        SetWeightless(true);
        seatPoint = car.Seats.seats[seat].seat;
        ChooseDialogue();
        Vector3 place = PlaceBeside(car, AtDoor);
        standsAt = (place, (seatPoint.Position - place).XZPlane().LookRotation());
        isSeated = 0;
    }

    void TryExitCar()
    {
        npcState.Flags.StagedToExitOutOfCar = false;
        if (!npcState.Flags.IsInCar) return;
        if (!npcState.stagedCar.IsAlive())
        {
            Object.Active = false; // gone with the car, and back another day
            return;
        }
        CarView car = npcState.stagedCar;
        car.Seats.FreeSeat(SeatIn(car));
        Transform.SetPose(PlaceBeside(car, BesideCar), car.Transform.Right.XZPlane().LookRotation());
        npcState.Flags.IsInCar = false;
        SetWeightless(false);
        SettleHere();
        ExitPrevAnimation();
        ChooseDialogue();
    }

    Vector3 PlaceBeside(CarView car, float away, float ahead = 0)
    {
        Vector3 place = car.Transform.Position + away * Vector3.Normalize(car.Transform.Right.XZPlane()) + ahead * Vector3.Normalize(car.Transform.Forward.XZPlane());
        return Stage.Physics.Ray(place + HighestStep * Vector3.UnitY, -Vector3.UnitY, 2 * HighestStep, new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit floor) ? floor.Point : place;
    }
}
