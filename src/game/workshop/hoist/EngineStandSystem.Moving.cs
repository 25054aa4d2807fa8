namespace Kestrum;

/// <summary>Pushing the hoist about: it finds its place by itself when it is brought near.</summary>
public sealed partial class EngineStandSystem
{
    const float SnapTime = 0.35f, AutoPlaceDistance = 1.5f, AutoPlaceHoistTimeout = 1.25f, AutoPlaceMaxAngle = 30, HoistPosSnapMaxDist = 2;

    /// <summary>See-through hoists at the stand and at the car.</summary>
    public SceneObject? hoistTutorView, hoistTutorView2;

    CarView? currentCar;
    Action? autoPlacedCallback;
    float autoPlaceTimeout;

    // It must have been away before it finds its way back there.
    EHoistPointType takenFrom;

    public void PickupHoist(Transform grabPoint, CarView car, Action callback)
    {
        takenFrom = HoistPointType;
        (currentCar, autoPlacedCallback, autoPlaceTimeout, HoistPointType) = (car, callback, AutoPlaceHoistTimeout, EHoistPointType.None);
        hoist.tutorArrow?.Active = false;
        hoist.prop.PickUpAnimated(grabPoint);
        ShowGhosts(true);
        if (car.State.isInsideGarage && world.assemblingScene?.liftController is { View.isLoweredAllTheWay: false } lift) StartRoutine(LowerLift(lift));
    }

    /// <summary>The engine comes in only on the ground, and he is soon there with it. The lift waits for whoever stands below.</summary>
    IEnumerator<Wait> LowerLift(CarLiftController lift)
    {
        lift.LockCarToLiftToMove(goingUp: false);
        while (!lift.View.isLoweredAllTheWay)
        {
            lift.Lower(hurries: true);
            yield return Wait.Frame;
        }
        lift.Release();
    }

    /// <summary>The player lets go. Where it cannot stand, he keeps it.</summary>
    public bool DropHoist(CarView car)
    {
        currentCar = car;
        return NeededToLeaveHoist(car) == null && DropHoistAt(car, GetHoistSnapPoint(car));
    }

    /// <summary>What keeps it from standing where it is now; null when nothing does.</summary>
    public Need? NeededToLeaveHoist(CarView car) => GetHoistSnapPoint(car) switch
    {
        EHoistPointType.None => hoist.IsInsideOtherObject() ? new Need("promt_obstructed") : null,
        EHoistPointType.Car => WhatKeepsHoistFrom(car),
        _ => null,
    };

    Need? WhatKeepsHoistFrom(CarView car) =>
        car.Doors.hood is { Flags.isOpen: false } && car.Assembler!.Readiness.IsHoodInstalled() ? new Need("promt_remove_hood")
        : world.assemblingScene?.liftView is { isLoweredAllTheWay: false } ? new Need("promt_obstructed") : null;

    public EHoistPointType GetHoistSnapPoint(CarView? car)
    {
        if (car?.Engine.engineHoistPoint is { } point && Across(point, hoist.Transform) < HoistPosSnapMaxDist) return EHoistPointType.Car;
        return Across(stand.engineHoistPoint, hoist.Transform) < HoistPosSnapMaxDist ? EHoistPointType.Stand : EHoistPointType.None;
    }

    public bool DropHoistAt(CarView car, EHoistPointType type)
    {
        if (type == EHoistPointType.Car && WhatKeepsHoistFrom(car) != null) return false;

        (currentCar, HoistPointType) = (car, type);
        ShowGhosts(false);
        autoPlacedCallback = null;
        if (TargetOf(type) is { } target)
        {
            hoist.prop.TweenToTarget(target, Vector3.Zero, Vector3.Zero, SnapTime);
            if (engineAtHoist) TurnEngine(car, target, type == EHoistPointType.Car ? car.Engine.enginePlaceHolder : stand.attachmentPoint);
        }
        else hoist.prop.LetGo();
        StandUpright(target: TargetOf(type));
        return true;
    }

    /// <summary>On the hook it already looks the way that it will sit.</summary>
    void TurnEngine(CarView car, Transform hoistStands, Transform? place)
    {
        if (place == null || car.Engine.enginePartsParent is not { } engine) return;
        float hook = hoist.attachmentPoint.WorldAngles.Y - hoist.Transform.WorldAngles.Y;
        engine.TurnLocallyTo(new Vector3(0, place.WorldAngles.Y - hoistStands.WorldAngles.Y - hook, 0), SnapTime);
    }

    /// <summary>Before the player sits down in the car: it rolls back to its stand, or else it would be in his way.</summary>
    public void SetHoistNonKinematic()
    {
        ShowGhosts(false);
        if (!hoist.prop.isHeld && HoistPointType != EHoistPointType.Car) return;
        if (!hoist.prop.isHeld && !engineAtHoist)
        {
            DropHoistAt(currentCar!, EHoistPointType.Stand);
            return;
        }
        (HoistPointType, autoPlacedCallback) = (EHoistPointType.None, null);
        hoist.prop.LetGo();
        StandUpright(target: null);
    }

    public void EveryFrame(float seconds)
    {
        if (hoist.prop.isHeld) StayOutOfWalls(seconds);
        if (!hoist.prop.isHeld || currentCar == null || (autoPlaceTimeout -= Stage.Clock.RealFrameSeconds) > 0) return;
        if (TargetOf(takenFrom) is not { } before || Across(before, hoist.Transform) > AutoPlaceDistance) takenFrom = EHoistPointType.None;
        EHoistPointType facing = PointAhead();
        if (facing == EHoistPointType.None || facing == takenFrom) return;
        Action? placed = autoPlacedCallback;
        if (DropHoistAt(currentCar, facing)) placed?.Invoke();
        else autoPlaceTimeout = AutoPlaceHoistTimeout;
    }

    /// <summary>Whoever pushes it against something is held back by it.</summary>
    void StayOutOfWalls(float seconds)
    {
        const float Fastest = 6;
        if (world.player is not { } player) return;
        Vector3 back = hoist.WayOut(player.Object);
        if (back == Vector3.Zero) return;
        player.characterController.Move(back * Math.Min(1, Fastest * seconds / back.Length()), seconds);
    }

    /// <summary>Of the places that it stands before and looks at, the nearer one.</summary>
    EHoistPointType PointAhead()
    {
        EHoistPointType best = EHoistPointType.None;
        float nearest = AutoPlaceDistance;
        foreach (EHoistPointType type in (ReadOnlySpan<EHoistPointType>)[EHoistPointType.Car, EHoistPointType.Stand])
        {
            if (TargetOf(type) is not { } target) continue;
            float distance = Across(target, hoist.Transform);
            float turn = MathF.Abs(MathF.IEEERemainder(target.WorldAngles.Y - hoist.Transform.WorldAngles.Y, 360));
            if (distance < nearest && turn <= AutoPlaceMaxAngle) (best, nearest) = (type, distance);
        }
        return best;
    }

    Transform? TargetOf(EHoistPointType type) => type switch
    {
        EHoistPointType.Car => currentCar?.Engine.engineHoistPoint,
        EHoistPointType.Stand => stand.engineHoistPoint,
        _ => null,
    };

    // It rolls on its wheels: wherever it was held, it ends on the floor.
    void StandUpright(Transform? target)
    {
        if (target != null) return;
        Transform at = hoist.Transform;
        Vector3 above = at.Position + Vector3.UnitY;
        float floor = Stage.Physics.Ray(above, -Vector3.UnitY, 4, new HitFilter(LayerMask.Floor, WithTriggers: false, Except: hoist.Object), out Hit hit) ? hit.Point.Y : 0;
        at.SetPose(at.Position with { Y = floor }, Angles.ToRotation(new Vector3(0, at.WorldAngles.Y, 0)));
    }

    void ShowGhosts(bool on)
    {
        hoistTutorView?.Active = on;
        hoistTutorView2?.Active = on;
        if (on && currentCar?.Engine.engineHoistPoint is { } point) hoistTutorView2?.Transform.SetPose(point.Position, point.Rotation);
    }
}
