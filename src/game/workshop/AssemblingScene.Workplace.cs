/*
 * Answers what IWorkplace asks about car, door and next step, out of the lift, the garage doors
 * and the current marker, and passes its orders on to the machines. Where a lift, door or marker
 * is missing, the answers are null or false.
 */
namespace Kestrum;

public sealed partial class AssemblingScene : IWorkplace
{
    Vector3? IWorkplace.CarPlace => liftView?.Transform.Position;
    bool IWorkplace.HoldsCarUp => liftView is { isLoweredAllTheWay: false };

    // At a customer's car nobody has its buttons.
    bool IWorkplace.IsLiftTooLow => !WorldState.WorksForCustomer && liftView?.IsAtHighPos() == false;
    Vector3? IWorkplace.DoorPlace => garageDoors?.approachPoint.Position;
    Transform? IWorkplace.Next => isLedElsewhere ? null : help is { IsQuiet: true } && nextMarker is { hint: EStepHint.Grab } ? null : nextMarker?.worldTransform;
    bool IWorkplace.LeadsToSeat => nextMarker is { hint: EStepHint.GetIn } && !isLedElsewhere;
    bool IWorkplace.SaysWhatIsNext => nextMarker is { active: true } && !isLedElsewhere && help is not { IsOutOfMind: true };
    /// <summary>
    /// A marker can outlive the thing it points at, so the place is checked for life before its
    /// parents are searched for a part.
    /// </summary>
    bool IWorkplace.LeadsToPart => ((IWorkplace)this).SaysWhatIsNext && nextMarker is { hint: EStepHint.ScrewDown or EStepHint.Grab, worldTransform: { } place } && place.IsAlive() && place.Object.GetUpwards<CarPart>() != null;
    bool IWorkplace.BlocksHood(CarView car) => standSystem?.IsHoistNearHood(car) == true;

    void IWorkplace.MoveDoor(bool open)
    {
        if (open) garageDoors?.Open();
        else garageDoors?.Close();
    }

    void IWorkplace.FindWay(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        const float Beside = 1.5f;
        WalkMap? floor = Stage.Current.Scenes.FindFirst<AssistantHome>()?.LookRound(liftView);
        // Empty corners mean there is no way: no map, no floor within 1.5 of the goal, or no valid
        // path.
        if (floor == null || !floor.FindNearest(to, Beside, out Vector3 stand) || floor.FindPath(from, stand, corners) == PathStatus.Invalid) corners.Clear();
    }

    /// <summary>
    /// Needs liftController to be set, unlike the orders that pass over a missing machine.
    /// </summary>
    IEnumerator<Wait> IWorkplace.BringCarDown() => liftController!.BringDown();

    void IWorkplace.MakeWayFor(CarView car)
    {
        standSystem?.SetHoistNonKinematic();
        if (car.State.isInsideGarage) liftView?.SetLowestPointAndOff();
    }

    void IWorkplace.ShowWhereToBalance()
    {
        if (wheelBalancerControls is { wheelBalancerSlot.isWheelAttached: false } machine) machine.ToggleVisualization(true);
    }
}
