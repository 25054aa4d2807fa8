/*
 * Seats a person in the staged car and sets him down beside it again. Both Try methods clear their
 * staging flag first, so a request that fails is not tried again. Sitting down keeps the old
 * parent in a field, and getting out hands it back.
 */
namespace Kestrum;

public sealed partial class NpcController
{
    const float BesideCar = 2, HighestStep = 2;

    SceneObject? before;

    void TrySitIntoStagedCar()
    {
        npcState.Flags.StagedToSitInCar = false;
        if (!npcState.stagedCar.IsAlive()) return;
        // The first one is the driver's.
        int seat = npcState.stagedCar.seats.FindIndex(1, static seat => !seat.Occupied);
        // With no seat free the search gives -1, so only an index from 1 up is taken.
        if (seat > 0) SitIntoCar(npcState.stagedCar, seat);
        else Clog.LogError("[NPC] Failed to sit into car!");
    }

    void SitIntoCar(CarView car, int seat)
    {
        car.TakeSeat(seat, entityUID);
        npcState.Flags.IsInCar = true;
        SetWeightless(true);
        before = Object.Parent;
        Transform place = car.seats[seat].seat;
        Object.SetParent(place.Object, keepWorldPose: false);
        Transform.SetLocalPose(default, Quaternion.Identity);
        AnimateLooped("Sit Car");
        ChooseDialogue();
    }

    void TryExitCar()
    {
        npcState.Flags.StagedToExitOutOfCar = false;
        if (!npcState.stagedCar.IsAlive() || !npcState.Flags.IsInCar) return;
        CarView car = npcState.stagedCar;
        car.FreeSeat(car.seats.FindIndex(seat => seat.playerId == entityUID));
        Vector3 aside = Vector3.Normalize(car.Transform.Right.XZPlane()), place = car.Transform.Position + BesideCar * aside;
        // Looks for ground from 2 metres above the car's height to 2 below it, for kerbs and
        // slopes. Without a hit he stands at the car's own height.
        if (Stage.Physics.Ray(place + HighestStep * Vector3.UnitY, -Vector3.UnitY, 2 * HighestStep, new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit floor)) place = floor.Point;
        Object.SetParent(before);
        Transform.SetPose(place, aside.LookRotation());
        npcState.Flags.IsInCar = false;
        SetWeightless(false);
        SettleHere();
        ExitPrevAnimation();
        ChooseDialogue();
    }
}
