namespace Kestrum;

/// <summary>From its stand into the car, by the hoist.</summary>
public sealed partial class AssemblingHelpSystem
{
    const float AtItsPlace = 0.3f;

    /// <summary>False while the engine is not ready, or sits in the car.</summary>
    bool PointAtEngine(CarView car)
    {
        if (car.State is not { engineAttached: false, engineCanBeAttached: true } || world.assemblingScene?.standSystem is not { } stand) return false;
        if (!stand.engineAtHoist && !Readiness.CheckIfEngineReady(car, out _)) return false;
        EngineHoistView hoist = stand.hoist;
        // Whoever comes with it before the car is down would stand below it, and both would wait.
        if (stand.engineAtHoist && !hoist.prop.isHeld && car.State.isInsideGarage && world.assemblingScene.liftView is { isLoweredAllTheWay: false } lift)
        {
            nextCarPartMarker.Set(EStepHint.MoveLift, lineTarget = lift.switches, "step_lower_lift");
            return true;
        }
        if (PointAtHood(car)) return true;
        Transform? place = stand.engineAtHoist ? car.Engine.engineHoistPoint : stand.stand.engineHoistPoint;
        EHoistPointType wanted = stand.engineAtHoist ? EHoistPointType.Car : EHoistPointType.Stand;
        if (place == null) return false;
        // On the first day it counts as standing at the engine, though it waits in its corner.
        bool isThere = stand.HoistPointType == wanted && Vector3.Distance(hoist.Transform.Position, place.Position) < AtItsPlace;
        if (hoist.prop.isHeld) nextCarPartMarker.Set(EStepHint.EngineHoist, lineTarget = place, stand.engineAtHoist ? "marker_hoist_to_car" : "marker_hoist_to_stand");
        else if (!isThere) PointAtThing(hoist, "marker_grab_hoist", "");
        else nextCarPartMarker.Set(EStepHint.EngineHoist, hoist.attachmentPoint, stand.engineAtHoist ? "marker_lower_engine" : "marker_attach_engine");
        return true;
    }

    /// <summary>It still stands over the car, and below it the hood stays shut.</summary>
    bool PointAtHoistInTheWay(CarView car)
    {
        if (car.Doors.hood is not { Flags: { IsInstalled: true, isOpen: false } } || world.assemblingScene?.standSystem is not { engineAtHoist: false } stand) return false;
        if (stand.hoist.prop.isHeld) nextCarPartMarker.Set(EStepHint.EngineHoist, lineTarget = stand.stand.engineHoistPoint, "marker_hoist_back");
        else if (stand.IsHoistNearHood(car)) PointAtThing(stand.hoist, "marker_grab_hoist", "");
        else return false;
        return true;
    }

    /// <summary>False when nothing covers the engine.</summary>
    bool PointAtHood(CarView car)
    {
        if (car.Doors.hood is not { Flags: { IsInstalled: true, isOpen: false } } hood) return false;
        nextCarPartMarker.Set(EStepHint.Open, CenterOf(hood), "marker_open_hood");
        return true;
    }
}
