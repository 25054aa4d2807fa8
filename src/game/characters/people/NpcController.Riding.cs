namespace Kestrum;

public sealed partial class NpcController : ILateFrame
{
    const float BesideCar = 2, HighestStep = 2;

    /// <summary>From where he sits to the floor below his hips, as the movement has it.</summary>
    static readonly Vector3 belowSeat = new(0, -0.29f, 0.07f);

    Transform? seatPoint;

    /// <summary>After what one sees of the car has moved, with its seats: at full speed he would sit on the bumper.</summary>
    public override int FrameOrder => 15;

    /// <summary>Moves along without hanging on the car: it would take his head for the driver's.</summary>
    public void LateFrame(float seconds)
    {
        if (!npcState.Flags.IsInCar) return;
        if (seatPoint.IsAlive()) Transform.SetPose(seatPoint.PointToWorld(belowSeat), seatPoint.Rotation);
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
        AnimateLooped("Sit Car");
        ChooseDialogue();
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
        Vector3 aside = Vector3.Normalize(car.Transform.Right.XZPlane()), place = car.Transform.Position + BesideCar * aside;
        if (Stage.Physics.Ray(place + HighestStep * Vector3.UnitY, -Vector3.UnitY, 2 * HighestStep, new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit floor)) place = floor.Point;
        Transform.SetPose(place, aside.LookRotation());
        npcState.Flags.IsInCar = false;
        SetWeightless(false);
        SettleHere();
        ExitPrevAnimation();
        ChooseDialogue();
    }
}
