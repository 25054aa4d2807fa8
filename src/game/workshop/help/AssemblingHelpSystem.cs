namespace Kestrum;

/// <summary>
/// Knows at any moment what comes next, from a bare body to a car that drives, and points at it. One thing is next; what
/// a finished car still wants besides is marked more quietly. It only looks and never changes anything. Files beside this
/// one: Liquids, Engine, Begun, Bought, OwnWay.
/// </summary>
public sealed partial class AssemblingHelpSystem : Component, IEveryFrame
{
    const float FocusReach = 3, Earshot = 60, Overhead = 1.7f;

    /// <summary>Whoever stands so long, in seconds, has not come for what is farther on. Squared, in meters a second: below this he stands.</summary>
    const float HasStopped = 1, Stands = 0.04f;

    GameWorld world = null!;
    PlayerController player = null!;
    MainCarPart? hinted;
    PlaceableProp? hintedThing;
    Transform? lineTarget;
    Vector3 stoodAt;
    float standsFor;
    bool hasSatAtRunning;
    BackDoor? backDoor;

    public LineHelper line = null!;

    /// <summary>What to do next.</summary>
    public readonly AssemblingHelpMarker nextCarPartMarker = new();

    /// <summary>What he may as well do, where there are two ways to go on.</summary>
    public readonly AssemblingHelpMarker otherwiseMarker = new();

    /// <summary>Stands where the part in the hands belongs.</summary>
    public Transform focusAtPoint { get; private set; } = null!;

    /// <summary>Nothing is left to do but to get in.</summary>
    public bool AsksToDrive { get; private set; }

    /// <summary>He fills something, or has to before he drives on: whatever he has promised waits until that is done.</summary>
    public bool IsAtTank { get; private set; }

    /// <summary>Out in the town nobody is sent back for what he could do in the workshop.</summary>
    public bool IsOutOfMind =>
        nextCarPartMarker.worldTransform is { } target && player.world.workplace?.CarPlace is { } home && IsFar(home) && (IsFar(target.Position) || IsTrifle());

    /// <summary>A loose part does not keep a car from driving on, and its driver from what he came for.</summary>
    bool IsTrifle() => nextCarPartMarker.hint == EStepHint.ScrewDown && player.state.entHeldMain is not Wrench && player.assembler?.CanDrive == true;

    /// <summary>After the player, whose hands it looks at.</summary>
    public override int FrameOrder => 100;

    public void Init(GameWorld world, PlayerController player)
    {
        (this.world, this.player) = (world, player);
        focusAtPoint = Object.AddChild("focus point").Transform;
        Enabled = true;
    }

    public void EveryFrame(float seconds)
    {
        RemindOnTheRoad();
        AsksToDrive = IsAtTank = false;
        lineTarget = null;
        hasSatAtRunning |= player.IsAlive() && player is { state.flags.IsInCar: true, car.State.engineRunning: true };
        bool holdsFun = player.IsAlive() && player.state.entHeldMain is GenericHeldProp { IsForFun: true };
        if (!player.IsAlive() || player.car is not { Assembler: { } assembler } car || player.state.flags.IsInCar || WorldState.InteractionBlocked || world.pouring.pouringContext.isInPouringMode || holdsFun && !PointAtPlaceOfFitting(car))
        {
            Rest();
            return;
        }
        LookAround(assembler, seconds);
        assembler.Sequence.FindNextPartInSequenceToAssemble();
        bool isBuilding = false;
        if (holdsFun || (isBuilding = IsAtTank = PointAtBegun(car)) || (IsAtTank = PointAtPump(car) || PointAtDryEngine(car)) || PointAtBought(car) || (AsksToDrive = PointAtRunning(car)) || (isBuilding = PointAtWork(car, assembler))) ForgetNeeds();
        // While it is charged nobody can drive it, and nobody is sent away.
        else if (!PointAtNeeds(car) && !PointAtCharger(car) && (car.State.boosterConnected || !(AsksToDrive = PointAtSeat(car)) && !PointAtBackDoor())) nextCarPartMarker.Off();
        StepBack(car, assembler, seconds, isBuilding);
        if (isSending && !IsQuiet) sentToFill = Stage.Clock.Seconds;
        isSending = false;
        PointAtOtherwise(assembler);
        Mark(!IsQuiet && assembler.Container.nextPartToAssemble is { } next && (nextCarPartMarker.hint == EStepHint.Grab && nextCarPartMarker.worldTransform == CenterOf(next) || IsAtLast(assembler)) ? next : null);
        MarkThing(!IsQuiet && nextCarPartMarker is { hint: EStepHint.Grab, worldTransform: { } asked } && asked.IsAlive() && asked.Object.Get<CarPart>() == null ? asked.Object.Get<PlaceableProp>() : null);
        line.Show(IsQuiet || IsOutOfMind ? null : lineTarget);
        HelpToAim();
    }

    /// <summary>Once each time that he stops, as long as he looks round by himself: what he has read is still true when he gets there.</summary>
    void LookAround(CarAssembler assembler, float seconds)
    {
        Vector3 place = player.Transform.Position;
        float before = standsFor;
        standsFor = (place - stoodAt).XZDistance2() > Stands * seconds * seconds || player.state.HoldsSomething() ? 0 : standsFor + seconds;
        stoodAt = place;
        assembler.Sequence.BuilderIsAt(place, IsQuiet && before < HasStopped && standsFor >= HasStopped, isNewcomer: !world.Data.gpd.tutorialData.firstCarPartInstalled);
    }

    bool IsFar(Vector3 place) => (player.Transform.Position - place).XZDistance2() > Earshot * Earshot;

    /// <summary>What the marker wants done with this, where another button would take the car apart.</summary>
    public ECommand CommandAskedOf(Entity? thing) => IsQuiet ? ECommand.None : nextCarPartMarker is { active: true, hint: EStepHint.Drop } || nextCarPartMarker.hint == EStepHint.Grab && player.state.HeldPart != null ? (world.assemblingScene is { isLedElsewhere: true } || IsOutOfMind ? ECommand.None : ECommand.Drop) : !thing.IsAlive() || nextCarPartMarker.worldTransform != CenterOf(thing) ? ECommand.None : nextCarPartMarker.hint switch
    {
        EStepHint.Open => ECommand.OpenClose,
        EStepHint.GetIn => ECommand.SitIntoCar,
        EStepHint.ScrewDown => ECommand.EnterScrewing,
        _ => ECommand.None,
    };

    protected override void OnCreated() => Enabled = false;

    void Rest()
    {
        IsQuiet = false;
        nextCarPartMarker.Off();
        otherwiseMarker.Off();
        ForgetNeeds();
        Mark(null);
        MarkThing(null);
        line.Show(null);
    }

    /// <summary>False when every part is on and tight.</summary>
    bool PointAtWork(CarView car, CarAssembler assembler)
    {
        if (player.state.HeldPart is { } held && PointFromHands(held, assembler)) return true;
        if (PointAtBalancer()) return true;
        if (PointAtEngine(car)) return true;
        MainCarPart? loose = player.Building.LooseOne ?? player.Building.LeftLoose;
        if (loose == null && (PointAtFreshTank(car) || FirstRun?.IsToCome(car) == true && PointAtNeedsToRun(car))) return true;
        if ((loose ?? assembler.Container.nextPartToAssemble) is not { } part || IsExtra(part, assembler)) return false;
        if (player.Building.IsAtWorkOn(part))
        {
            nextCarPartMarker.Off(); // for a moment
            return true;
        }
        if (part == car.Doors.hood && !part.Flags.IsInstalled && PointAtNeedsBelow(car)) return true;

        if (!part.Flags.IsInstalled && car.IsTooLowFor(part.PlaceID) && PointAtParking(car)) return true;
        if (part.Flags.IsInstalled && (PointAtLowering(part.PlaceID, CenterOf(part).Position, assembler) || PointAtCover(part, car))) return true;
        if (!part.Flags.IsInstalled) PointAtThing(part, "marker_pickup", part.nameId);
        else if (part.WantsPush && !HasFullHands) nextCarPartMarker.Set(EStepHint.ScrewDown, CenterOf(part), part.Fit.push);
        else if (player.state.entHeldMain is Wrench || !player.state.HoldsSomething()) nextCarPartMarker.Set(EStepHint.ScrewDown, CenterOf(part), "marker_screw", part.nameId);
        else nextCarPartMarker.Set(EStepHint.Drop, CenterOf(part), "marker_free_hands");
        return true;
    }

    FirstRun? FirstRun => world.assistantAI?.Object.Get<FirstRun>();

    /// <summary>Her engine runs for the first time, and she waits for her driver. Whoever builds on instead sees with what.</summary>
    bool PointAtRunning(CarView car) => FirstRun is { Invites: true } && PointAtDriversPlace(car);

    void PointAtOtherwise(CarAssembler assembler)
    {
        MainCarPart? next = assembler.Container.nextPartToAssemble;
        MainCarPart? other = IsQuiet || HasFullHands || next == null || IsExtra(next, assembler) ? null : AsksToDrive || IsAtLast(assembler) && nextCarPartMarker.worldTransform != CenterOf(next) ? next : nextCarPartMarker.hint == EStepHint.Grab && nextCarPartMarker.worldTransform == CenterOf(next) ? assembler.Sequence.Otherwise : null;
        if (other is { Flags: { IsInstalled: false, IsHeld: false } } && other.IsAlive()) otherwiseMarker.Set(EStepHint.Grab, CenterOf(other), "marker_otherwise", other.nameId);
        else otherwiseMarker.Off();
    }

    /// <summary>Until he has driven her for the first time.</summary>
    bool PointAtSeat(CarView car) => FirstDrive.IsToCome(world) && PointAtDriversPlace(car);

    /// <summary>Whoever has started her and got out again knows the way, and is about something else.</summary>
    bool PointAtDriversPlace(CarView car)
    {
        if (hasSatAtRunning) return false;
        // Before the doors are on there is only the seat.
        MainCarPart? place = car.Doors.DriverDoor is { Flags.IsInstalled: true } door ? door : player.assembler!.GetCurrentPart(player.assembler.Container.partsConfig.driverSeatId);
        if (place == null) return false;
        if (HasFullHands) nextCarPartMarker.Set(EStepHint.Drop, CenterOf(place), "marker_free_hands");
        else nextCarPartMarker.Set(EStepHint.GetIn, CenterOf(place), IsAcross(car, place) ? "command_go_round" : "marker_get_in");
        return true;
    }

    /// <summary>Through the car a sign for that door would hang over the one before him.</summary>
    bool IsAcross(CarView car, MainCarPart door)
    {
        float stands = car.Transform.PointToLocal(player.Transform.Position).X, place = car.Transform.PointToLocal(CenterOf(door).Position).X;
        return stands * place < 0 && MathF.Abs(stands) > MathF.Abs(place);
    }

    /// <summary>Its ghost on the dashboard or the bumper is small, and hidden from most sides.</summary>
    bool PointAtPlaceOfFitting(CarView car)
    {
        AccessorySocket? place = player.state.entHeldMain switch
        {
            ToyView => car.Accessories.toySocketList.Find(static socket => socket.collider is { Enabled: true }),
            NumberPlateView => FreePlaceForPlate(car, rear: false) ?? FreePlaceForPlate(car, rear: true),
            _ => null,
        };
        if (place == null) return false;
        nextCarPartMarker.Set(EStepHint.Install, lineTarget = place.Transform, "marker_install", player.state.entHeldMain!.nameId);
        return true;
    }

    static AccessorySocket? FreePlaceForPlate(CarView car, bool rear) =>
        car.Accessories.GetNumberPlateSocket(rear) is { numberPlate: null, Object.ActiveInTree: true, collider: { Enabled: true } } place ? place : null;

    bool PointAtBackDoor()
    {
        if (!player.IsInWorkshop || !BackDoor.IsNews(world)) return false;
        backDoor ??= Stage.Scenes.FindFirst<BackDoor>();
        if (!backDoor.IsAlive()) return false;
        nextCarPartMarker.Set(EStepHint.Open, backDoor.Transform, "command_backdoor");
        return true;
    }

    /// <summary>A radio is nobody's duty; one that hangs loose is, and one that a subwoofer waits for, though not before the first drive. A spoiler is only there for who bought it, and wants to find it.</summary>
    bool IsExtra(MainCarPart part, CarAssembler assembler) =>
        !part.Flags.IsInstalled && part != assembler.Sequence.Wanted && (part.Flags.IsMusic && (!assembler.IsInstalledPlaceId(CarAssembler.PlaceId_MusicMain) || assembler.Container.progress.Value >= 1 && FirstDrive.IsToCome(world)) || !part.Flags.IsMusic && !assembler.Container.ConfigsMap.ContainsKey(part.PlaceID));

    /// <summary>False when it belongs nowhere yet.</summary>
    bool PointFromHands(MainCarPart held, CarAssembler assembler)
    {
        if (IsEmptyBottle(held) && PointAtRefill(ECarLiquidType.Nitro)) return true;
        if (held.Flags.broken || held.Flags.IsMultiSocket || assembler.Rules.IsPossibleToInstall(held.ID) != CarAssembler.POSSIBLE_TO_INSTALL || assembler.NeededToInstall(held) != null) return false;
        if (held.Flags is { isWheel: true, isBalanced: false } && Balancer is { wheelBalancerSlot.isWheelAttached: false } machine)
        {
            nextCarPartMarker.Set(EStepHint.Balance, lineTarget = machine.wheelBalancerSlot.attachementPoint, "marker_balance", held.nameId);
            return true;
        }
        focusAtPoint.Position = held.heldPart.GetWorldInstalledAimPosition();
        if (PointAtLift(held, assembler) || PointAtCover(held, assembler.CarView!) || PointAtDoor(held, assembler.CarView!)) return true;
        nextCarPartMarker.Set(EStepHint.Install, lineTarget = focusAtPoint, "marker_install", held.nameId);
        return true;
    }

    /// <summary>Whoever has put the hood on early opens it first.</summary>
    bool PointAtCover(MainCarPart part, CarView car) => player.assembler!.Container.partsConfig.belowHood.Contains(part.PlaceID) && PointAtHood(car);

    /// <summary>Through a shut one nobody brings a seat, and its place behind that is no goal yet.</summary>
    bool PointAtDoor(MainCarPart held, CarView car)
    {
        if (car.Doors.DoorTo(held.PlaceID, player.Transform.Position, out _) is not { Flags: { IsInstalled: true, isOpen: false } } door) return false;
        nextCarPartMarker.Set(EStepHint.Open, lineTarget = CenterOf(door), "marker_open_door");
        return true;
    }

    /// <summary>What belongs below a car is fitted from there. For all the rest it comes down again, since nobody hangs a door above his head.</summary>
    bool PointAtLift(MainCarPart held, CarAssembler assembler)
    {
        if (world.assemblingScene?.liftView is not { } lift || assembler.CarView is not { State.isInsideGarage: true } car) return false;
        if (!car.IsTooLowFor(held.PlaceID)) return PointAtLowering(held.PlaceID, focusAtPoint.Position, assembler);
        if (!PointAtParking(car)) nextCarPartMarker.Set(EStepHint.MoveLift, lineTarget = lift.switches, "step_raise_lift");
        return true;
    }

    bool PointAtLowering(string place, Vector3 at, CarAssembler assembler)
    {
        if (world.assemblingScene?.liftView is not { isLoweredAllTheWay: false } lift || at.Y < player.Transform.Position.Y + Overhead || assembler.Container.partsConfig.belowFloor.Contains(place)) return false;
        nextCarPartMarker.Set(EStepHint.MoveLift, lineTarget = lift.switches, "step_lower_lift");
        return true;
    }

    /// <summary>False when it stands on the lift, or could not get there by itself.</summary>
    bool PointAtParking(CarView car)
    {
        if (!car.IsOffLift || car.Doors.DriverDoor is not { } door) return false;
        nextCarPartMarker.Set(HasFullHands ? EStepHint.Drop : EStepHint.GetIn, lineTarget = CenterOf(door), "step_park_on_lift");
        return true;
    }

    /// <summary>A wheel on the machine is finished before anything else.</summary>
    bool PointAtBalancer()
    {
        if (Balancer is not { wheelBalancerSlot.carPart: { } wheel } machine || !wheel.IsAlive()) return false;
        if (wheel.Flags.isBalanced) PointAtThing(wheel, "marker_pickup", wheel.nameId);
        else nextCarPartMarker.Set(EStepHint.Balance, machine.wheelBalancerSlot.attachementPoint, "marker_start_balancer");
        return true;
    }

    bool HasFullHands => player.state.HoldsSomething() && !player.Belt.TakesWrenchBack;

    /// <summary>Full hands take nothing: then that comes first. Only the wrench goes to the belt for a part, and whoever reads that one is missing looks for it.</summary>
    void PointAtThing(Entity? thing, string text, string name, string withFullHands = "marker_free_hands")
    {
        if (!thing.IsAlive()) nextCarPartMarker.Off();
        else if (HasFullHands && player.state.entHeldMain != thing && !(thing is MainCarPart && (player.state.entHeldMain is Wrench || player.state.HeldPart is { } held && player.assembler?.NeededToInstall(held) != null))) nextCarPartMarker.Set(EStepHint.Drop, CenterOf(thing), withFullHands);
        else nextCarPartMarker.Set(EStepHint.Grab, CenterOf(thing), text, name);
    }

    static Transform CenterOf(Entity thing) => (thing as CarPart)?.VisualCenter ?? thing.Transform;

    WheelBalancerControls? Balancer => world.assemblingScene?.wheelBalancerControls;

    /// <summary>The part that comes next glows, so that it is found among the others.</summary>
    void Mark(MainCarPart? part)
    {
        if (part == hinted && part is not { Flags: { IsHinted: false, IsInstalled: false } }) return;
        if (hinted.IsAlive() && !hinted.Flags.IsInstalled && world.assemblingScene?.hints?.Marks(hinted) != true) hinted.DisableHinted();
        hinted = part;
        if (part is { Flags.IsInstalled: false }) part.Hint();
    }

    /// <summary>So does the canister among canisters.</summary>
    void MarkThing(PlaceableProp? thing)
    {
        if (thing == hintedThing) return;
        if (hintedThing.IsAlive()) hintedThing.HintAs(null);
        hintedThing = thing;
        thing?.HintAs(world.highlightConfig.Possible);
    }

    /// <summary>Not for the mouse, which is faster and would fight it.</summary>
    void HelpToAim()
    {
        if (Stage.Input.Device != InputDevice.Keyboard && lineTarget == focusAtPoint && !world.Data.gpd.assemblingAutoAimDisabled) player.Head.FocusOn(focusAtPoint, FocusReach);
        else player.Head.StopFocusIfTarget(focusAtPoint);
    }
}
