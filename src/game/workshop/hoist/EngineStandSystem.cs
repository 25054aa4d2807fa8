namespace Kestrum;

/// <summary>Where the engine is - in the car, on the hook or on its stand - and how it gets from one to the other.</summary>
public sealed partial class EngineStandSystem : Component, IEveryFrame
{
    const float HookReach = 0.25f, SetDownReach = 0.8f;

    public EngineStandView stand = null!;
    public EngineHoistView hoist = null!;

    GameWorld world = null!;
    Routine? lifting;

    [NotAuthored] public bool IsLifting => lifting != null;

    [NotAuthored] public bool engineAtStand { get; private set; }

    [NotAuthored]
    public bool engineAtHoist
    {
        get;
        private set
        {
            field = value;
            // The hook in front of him has something else to offer now.
            world.player?.state.heldItemDirty = true;
        }
    }

    [NotAuthored] public EHoistPointType HoistPointType { get; private set; } = EHoistPointType.Stand;

    public void Init(GameWorld world)
    {
        this.world = world;
        SetHighestHoist();
        ShowGhosts(false);
    }

    public void SetHighestHoist() => hoist.SetChainPoint(hoist.chainMinIndex);

    public bool RaiseHoist() => hoist.MoveHoistChainToIndex(hoist.chainPointIndex - 1);
    public bool LowerHoist() => hoist.MoveHoistChainToIndex(hoist.chainPointIndex + 1);
    public void RotateEngineStand() => stand.RotateAttachmentPoint();

    public bool IsHoistNearHood(CarView car) => HoistPointType == EHoistPointType.Car && (currentCar == null || currentCar == car);

    public bool IsEngineHoistSamePlaceAsEngine(CarView car) =>
        HoistPointType == (car.carData!.isEngineInstalled ? EHoistPointType.Car : EHoistPointType.Stand);

    /// <summary>Takes the engine onto the hook.</summary>
    public bool TryHoistEngine(CarView car)
    {
        if (car.Engine.enginePartsParent is not { } engine)
        {
            Clog.LogError("Car EngineParent is null !");
            return false;
        }
        if (engineAtHoist || IsLifting || NeededToHook(car) != null) return false;

        (engineAtStand, engineAtHoist) = (false, true);
        car.Assembler!.Readiness.SetEngineAttachedState(false);
        SetSolid(car, false);
        lifting = StartRoutine(PullUp(engine));
        return true;
    }

    /// <summary>Sets it down where the hook hangs: on the stand or into the car.</summary>
    public bool UnHoistEngine(CarView car)
    {
        if (!engineAtHoist || IsLifting || car.Engine.enginePartsParent is not { } engine || NeededToSetDown(car) != null) return false;
        if (Across(engine, stand.attachmentPoint) < SetDownReach)
        {
            lifting = StartRoutine(SetDown(stand.attachmentPoint, () => ConnectEngineToStand(car)));
            return true;
        }
        lifting = StartRoutine(SetIntoCar(car, car.Engine.enginePlaceHolder!));
        return true;
    }

    /// <summary>What comes before the hook takes the engine; null when it can.</summary>
    public Need? NeededToHook(CarView car)
    {
        if (car.State.engineRunning) return new Need("msg_cant_assemble_car_running");
        if (!IsEngineHoistSamePlaceAsEngine(car)) return new Need("prompt_engine_wrong_place");
        if (!car.State.engineAttached && !Readiness.CheckIfEngineReady(car, out string needed)) return new Need("must install", needed);
        return car.Engine.enginePartsParent is { } engine && Across(hoist.attachmentPoint.Position, engineAtStand ? stand.UprightPlace : engine.Position) > HookReach ? new Need("msg_move_chain_closer") : null;
    }

    /// <summary>What comes before it can be set down where it hangs; null when it can.</summary>
    public Need? NeededToSetDown(CarView car)
    {
        if (car.Engine.enginePartsParent is not { } engine || Across(engine, stand.attachmentPoint) < SetDownReach) return null;
        if (car.Engine.enginePlaceHolder is not { } place || Across(engine, place) >= SetDownReach) return new Need("prompt_engine_too_far");
        foreach (MainCarPart part in car.Engine.enginePartsRequired)
            if (!part.Flags.IsInstalled)
                return new Need("must install", part.nameId);
        return null;
    }

    public void ConnectEngineToStand(CarView car)
    {
        if (car.Engine.enginePartsParent is not { } engine) return;
        (engineAtStand, engineAtHoist) = (true, false);
        car.Assembler!.Readiness.SetEngineAttachedState(false);
        HangOn(engine, stand.attachmentPoint, Vector3.Zero);
        SetSolid(car, true);
    }

    public void AttachEngineToCar(CarView car)
    {
        if (car.Engine.enginePartsParent is not { } engine || car.Engine.enginePlaceHolder is not { } place) return;
        (engineAtStand, engineAtHoist) = (false, false);
        stand.ResetRotation();
        HangOn(engine, place, Vector3.Zero);
        car.Assembler!.Readiness.SetEngineAttachedState(true);
        SetSolid(car, true);
    }

    // Link by link down to the engine, and up with it.
    IEnumerator<Wait> PullUp(Transform engine)
    {
        yield return Wait.For(stand.TurnUpright());
        yield return Wait.For(hoist.TravelTo(engine.Position.Y));
        HangOn(engine, hoist.attachmentPoint, DropOfEngine, engine.WorldAngles.Y - hoist.attachmentPoint.WorldAngles.Y);
        yield return Wait.Seconds(SwingSeconds);
        yield return Wait.For(hoist.TravelTo(hoist.TopHeight));
        lifting = null;
    }

    // Left over the car it would keep the hood shut.
    IEnumerator<Wait> SetIntoCar(CarView car, Transform place)
    {
        yield return Wait.For(SetDown(place, () => AttachEngineToCar(car)));
        if (!hoist.prop.isHeld) DropHoistAt(car, EHoistPointType.Stand);
    }

    IEnumerator<Wait> SetDown(Transform place, Action letGo)
    {
        yield return Wait.For(hoist.TravelTo(place.Position.Y));
        letGo();
        world.asmSounds?.PlayInstalled3();
        yield return Wait.Seconds(SwingSeconds);
        yield return Wait.For(hoist.TravelTo(hoist.TopHeight));
        lifting = null;
    }

    // The root of the engine is its upper middle; the hook holds it by the eyes on top.
    static readonly Vector3 DropOfEngine = new(0, -0.06f, 0);

    const float SwingSeconds = 0.35f;

    /// <param name="turned">In degrees about the chain.</param>
    void HangOn(Transform engine, Transform target, Vector3 offset, float turned = 0)
    {
        Stage.Tweens.Kill(engine.Object);
        engine.Object.SetParent(target.Object);
        engine.MoveLocallyTo(offset, SwingSeconds);
        engine.TurnLocallyTo(new Vector3(0, turned, 0), SwingSeconds);
    }

    static void SetSolid(CarView car, bool solid)
    {
        foreach (MainCarPart part in car.Engine.engineParts) (car.Assembler?.GetCurrentPart(part.PlaceID) ?? part).ToggleColliders(solid);
    }

    static float Across(Transform a, Transform b) => Across(a.Position, b.Position);
    static float Across(Vector3 a, Vector3 b) => Vector2.Distance(new Vector2(a.X, a.Z), new Vector2(b.X, b.Z));
}
