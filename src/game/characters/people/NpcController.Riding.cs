namespace Kestrum;

public sealed partial class NpcController : ILateFrame
{
    const float BesideCar = 2, HighestStep = 2;
    const float AtDoor = 1.35f, OpensDoor = 0.5f, SitsDown = 0.6f, BendsAt = 0.3f; // metres, seconds, share of the way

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
        if (!npcState.stagedCar.IsAlive()) return;
        // The first one is the driver's.
        int seat = npcState.stagedCar.Seats.seats.FindIndex(1, static seat => !seat.Occupied);
        if (seat > 0) SitIntoCar(npcState.stagedCar, seat);
        else Clog.LogError("[NPC] Failed to sit into car!");
    }

    void SitIntoCar(CarView car, int seat)
    {
        car.Seats.TakeSeat(seat, entityUID);
        npcState.Flags.IsInCar = true;
        SetWeightless(true);
        seatPoint = car.Seats.seats[seat].seat;
        ChooseDialogue();
        Vector3 place = PlaceBeside(car, AtDoor);
        standsAt = (place, (seatPoint.Position - place).XZPlane().LookRotation());
        isSeated = 0;
        StartRoutine(GetIn(car));
    }

    IEnumerator<Wait> GetIn(CarView car)
    {
        DoorCarPart? door = car.Doors.GetRightDoor() is { Flags.IsInstalled: true } right ? right : null;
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
        car.Seats.FreeSeat(car.Seats.seats.FindIndex(seat => seat.playerId == entityUID));
        Transform.SetPose(PlaceBeside(car, BesideCar), car.Transform.Right.XZPlane().LookRotation());
        npcState.Flags.IsInCar = false;
        SetWeightless(false);
        SettleHere();
        ExitPrevAnimation();
        ChooseDialogue();
    }

    Vector3 PlaceBeside(CarView car, float away)
    {
        Vector3 place = car.Transform.Position + away * Vector3.Normalize(car.Transform.Right.XZPlane());
        return Stage.Physics.Ray(place + HighestStep * Vector3.UnitY, -Vector3.UnitY, 2 * HighestStep, new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit floor) ? floor.Point : place;
    }
}
