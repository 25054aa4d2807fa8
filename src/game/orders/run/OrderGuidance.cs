namespace Kestrum;

/// <summary>
/// Knows what comes next on a customer's car and points at it: what to take off, what to fit, which tool to get and where it is
/// still needed. It only looks, and thinks again when something has changed.
/// </summary>
public sealed class OrderGuidance(OrderWork work, WornParts worn, GameWorld world)
{
    const float SecondsBetweenThoughts = 0.25f;

    readonly List<string> sequence = new(16);
    readonly List<Entity> things = new(64);
    readonly Transform openPatch = new SceneObject("open patch").Transform;

    /// <summary>What glows, and how: what the customer wants replaced, and what is to be taken next.</summary>
    readonly Dictionary<MainCarPart, HighlightProfile> marked = new(8);
    readonly List<MainCarPart> faded = new(8);
    MainCarPart? next;

    /// <summary>Of the parts whose surface is worked on: in the color that the customer wants, until they are done.</summary>
    HighlightProfile wanted = new();
    Entity? held;
    float sinceThought;
    int step, colorStep = -1;

    /// <summary>In the gun when it was first needed: whoever has not chosen yet has chosen nothing wrong.</summary>
    Color? colorBefore;

    public readonly AssemblingHelpMarker marker = new();

    CarAssembler Car => work.Car;
    PlayerState Hands => world.player!.state;
    WheelBalancerControls? Balancer => world.assemblingScene?.wheelBalancerControls;

    /// <summary>True when he did; most of the time nothing has changed.</summary>
    public bool Think(float seconds)
    {
        if ((sinceThought += seconds) < SecondsBetweenThoughts && Hands.entHeldMain == held && work.Current == step) return false;
        (sinceThought, held, step) = (0, Hands.entHeldMain, work.Current);
        next = null;
        if (wanted.color != work.CurrentStep.targetColor) wanted = new HighlightProfile { color = work.CurrentStep.targetColor, width = 4 };
        if (work.IsComplete || Hands.flags.IsInCar || !PointAtNext()) marker.Off();
        marker.Hidden = marker.active || work.IsComplete ? null : worn.NextToFind()?.GetLookAtTransform();
        HighlightPartsForStep();
        return true;
    }

    /// <summary>At once: he has found something.</summary>
    public void ThinkAgain() => sinceThought = SecondsBetweenThoughts;

    public void Rest()
    {
        marker.Off();
        next = null;
        HighlightPartsForStep();
    }

    bool PointAtNext() => work.CurrentStep.Work is { } surface ? PointAtSurface(surface) : PointAtParts();

    bool PointAtParts()
    {
        // Whoever has begun with one of several ends that first.
        if (PointFromHands() || PointAtBalancer() || world.player!.Building.LooseOne is { } loose && work.Targets.Contains(loose.PlaceID) && PointAtBolts(loose)) return true;
        foreach (string place in work.Targets)
            if (Car.GetCurrentPart(place) is { Flags.IsInstalled: true } part && (part.Flags.broken && work.IsKnown(place) || work.CurrentStep.stepType == StepType.BalanceTires && !part.Flags.isBalanced))
                return PointAtRemoval(place);
        return PointAtBuilding();
    }

    /// <summary>What hangs on a part comes off before it.</summary>
    bool PointAtRemoval(string place)
    {
        if (Hands.HoldsSomething()) return Set(EStepHint.Drop, Car.GetCurrentPart(place), "marker_free_hands");
        Car.Sequence.BuildSequenceToRemovePart(place, sequence);
        foreach (string before in sequence)
            if (Car.IsInstalledPlaceId(before) && Car.GetCurrentPart(before) is { } part)
                return PointAtCover(before) || Set(EStepHint.Grab, part, "order_hint_uninstall_part", part.Words, marks: true);
        return false;
    }

    bool PointAtBuilding()
    {
        foreach (string place in Car.Container.partsConfig.sequence)
        {
            if (Car.IsFullInstalledPlaceID(place) || Car.GetNotBroken(place) is not { } part) continue;
            if (part.Flags.IsInstalled) return PointAtCover(place) || PointAtBolts(part);
            if (Car.Rules.IsPossibleToInstall(part.ID) != CarAssembler.POSSIBLE_TO_INSTALL) continue;
            if (Hands.HeldPart != part) return PointAtThing(part, "marker_pickup", part.Words);
            return PointAtPlace(part);
        }
        return false;
    }

    /// <summary>What only came off to make room goes down first.</summary>
    bool PointFromHands() =>
        Hands.HeldPart is { Flags.broken: false } part && work.Targets.Contains(part.PlaceID) && !Car.IsInstalledPlaceId(part.PlaceID) && Car.Rules.IsPossibleToInstall(part.ID) == CarAssembler.POSSIBLE_TO_INSTALL && PointAtPlace(part);

    /// <summary>Of what he holds.</summary>
    bool PointAtPlace(MainCarPart part) =>
        part.Flags is { isWheel: true, isBalanced: false } && Balancer is { } machine ? Set(EStepHint.Balance, machine.wheelBalancerSlot, "marker_balance", part.nameId)
        : PointAtCover(part.PlaceID) || Set(EStepHint.Install, part.ghost, "marker_install", part.nameId);

    bool PointAtBalancer() =>
        Balancer is { wheelBalancerSlot.carPart: { } wheel } machine && wheel.IsAlive()
        && (wheel.Flags.isBalanced ? PointAtThing(wheel, "marker_pickup", wheel.Words) : Set(EStepHint.Balance, machine.wheelBalancerSlot, "marker_start_balancer"));

    /// <summary>Nobody gets at an engine through a closed hood.</summary>
    bool PointAtCover(string place) =>
        Car.Container.partsConfig.belowHood.Contains(place) && Car.CarView!.Doors.hood is { Flags: { IsInstalled: true, isOpen: false } } hood && Set(EStepHint.Open, hood, "marker_open_hood");

    bool PointAtBolts(MainCarPart part) =>
        part.WantsPush && !Hands.HoldsSomething() ? Set(EStepHint.ScrewDown, part, part.Fit.push)
        : Hands.entHeldMain is Wrench || !Hands.HoldsSomething() ? Set(EStepHint.ScrewDown, part, "marker_screw", part.nameId) : Set(EStepHint.Drop, part, "marker_free_hands");

    bool PointAtSurface(SurfaceWork surface)
    {
        (string get, string use) = surface switch
        {
            SurfaceWork.Paint => ("order_hint_grab_painter", "order_hint_paint_surface"),
            SurfaceWork.Polish => ("order_hint_grab_polisher", "order_hint_polish_surface"),
            _ => ("order_hint_grab_cleaner", "order_hint_clean_surface"),
        };
        if (Hands.entHeldMain is not PaintInstrument tool) return PointAtThing(FindTool(surface), get, "");
        if (tool.Work != surface) return Set(EStepHint.Grab, FindTool(surface), "order_hint_wrong_instrument");
        if (!tool.brush.IsRight(work.CurrentStep.targetColor))
        {
            if (colorStep != step) (colorStep, colorBefore) = (step, tool.brush.brushColor);
            return Set(EStepHint.Color, Find(EntityType.PaintCan), tool.brush.brushColor == colorBefore ? "command_choose_color" : "order_hint_wrong_color");
        }

        Vector3 eyes = world.player!.Eyes.GetRay().From;
        (PaintCanvas? nearest, Vector3 patch, Vector3 normal) = (null, default, default);
        foreach (string place in work.Targets)
            if (work.CanvasOf(place) is { } canvas && canvas.FindOpenPatch(eyes, out Vector3 open, out Vector3 away) && (nearest == null || Vector3.DistanceSquared(open, eyes) < Vector3.DistanceSquared(patch, eyes)))
                (nearest, patch, normal) = (canvas, open, away);
        if (nearest == null) return false;
        // Among so many dots the sign would only lie on what he is working at.
        if ((tool.active || Hands.entLookAt?.Object == nearest.Object) && !nearest.paintSurfaces.Exists(static surface => surface.HasFewLeft) && PaintSurface.IsSeen(patch, normal, eyes)) return false;
        openPatch.SetPose(patch, normal.LookRotation());
        marker.Set(EStepHint.Work, openPatch, use, nearest.entityUID);
        return true;
    }

    /// <summary>Full hands take nothing: then that comes first.</summary>
    bool PointAtThing(Entity? thing, string text, string name) =>
        thing != null && (Hands.HoldsSomething() && Hands.entHeldMain != thing ? Set(EStepHint.Drop, thing, "marker_free_hands", marks: true) : Set(EStepHint.Grab, thing, text, name, marks: true));

    bool Set(EStepHint step, Entity? thing, string text, string name = "", bool marks = false)
    {
        if (!thing.IsAlive()) return false;
        marker.Set(step, (thing as CarPart)?.GetLookAtTransform() ?? thing.Transform, text, name);
        next = marks ? thing as MainCarPart : null;
        return true;
    }

    /// <summary>Red is what has to go, yellow what comes off now, green what comes on.</summary>
    void HighlightPartsForStep()
    {
        faded.Clear();
        foreach ((MainCarPart part, _) in marked)
            if (LookOf(part) == null) faded.Add(part);
        foreach (MainCarPart part in faded)
        {
            marked.Remove(part);
            if (part.IsAlive()) part.DisableHinted();
        }
        foreach (string place in work.Targets) Mark(Car.GetCurrentPart(place));
        Mark(next);
    }

    void Mark(MainCarPart? part)
    {
        if (part == null || LookOf(part) is not { } look || marked.GetValueOrDefault(part) == look) return;
        marked[part] = look;
        part.HintAs(look);
    }

    HighlightProfile? LookOf(MainCarPart part)
    {
        if (!part.IsAlive()) return null;
        if (part == next) return part.Flags.IsInstalled ? world.highlightConfig.Removable : world.highlightConfig.Possible;
        if (work.IsComplete || !part.Flags.IsInstalled) return null;
        if (part.Flags.broken) return work.IsKnown(part.PlaceID) ? world.highlightConfig.Worn : null;
        // Of a whole car everybody sees that it is meant.
        return work.CurrentStep is { Work: not null, IsWholeCar: false } && work.Targets.Contains(part.PlaceID) && !work.IsDone(part.PlaceID) ? wanted : null;
    }

    Entity? FindTool(SurfaceWork surface)
    {
        foreach (Entity thing in Things)
            if (thing is PaintInstrument tool && tool.IsAlive() && tool.Work == surface)
                return tool;
        return null;
    }

    Entity? Find(EntityType type)
    {
        foreach (Entity thing in Things)
            if (thing.IsAlive() && thing.type == type)
                return thing;
        return null;
    }

    List<Entity> Things
    {
        get
        {
            if (things.Count == 0) world.player!.Stage.Scenes.FindAll(things);
            return things;
        }
    }
}
