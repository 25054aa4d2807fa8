namespace Kestrum;

/// <summary>The work on a customer's car, whichever step the player begins with: what it looks like before, what may be touched now, and what is done.</summary>
public sealed class OrderWork(RepairOrder order, RepairOrdersConfig config, CarAssembler car)
{
    /// <summary>0 to 1, of all that is worked on and of each part of it.</summary>
    const float LooksWhole = 0.95f, HardlyOpen = 0.75f;

    readonly List<PaintCanvas> canvases = new(16);
    readonly List<string> targets = new(16), sequence = new(16);

    /// <summary>The places of each step, and which steps are done. Nobody washes what is thrown away, and a new part comes clean.</summary>
    readonly List<string>[] places = [.. order.steps.Select(step => config.TargetsOf(step, car.Container.partsConfig).Where(place => step.stepType != StepType.Clean || !IsReplaced(order, place)).ToList())];
    readonly bool[] done = new bool[order.steps.Count];

    /// <summary>Who comes back to a surface goes on where he was.</summary>
    readonly HashSet<(PaintCanvas, int Step)> begun = [];

    /// <summary>Worn, and nobody has found out: they are as shut as all that is sound.</summary>
    readonly HashSet<string> unknown = [];

    public RepairOrder Order => order;
    public CarAssembler Car => car;

    /// <summary>How many are done.</summary>
    public int stepsCompleted => done.Count(static one => one);
    public bool IsComplete => !done.Contains(false);

    /// <summary>The one that is worked on; the last one of all when they are done.</summary>
    public int Current { get; private set; }
    public RepairOrderStep CurrentStep => order.steps[Current];

    /// <summary>The places that this step works on.</summary>
    public List<string> Targets => targets;

    /// <summary>The car as its owner brings it. What he has neglected is painted place by place: all at once, a loading screen would stand still.</summary>
    public IEnumerable<string> Begin()
    {
        var painters = new List<MeshPainter>();
        car.CarView!.visibleRoot.GetInTree(painters, includeInactive: true);
        foreach (MeshPainter painter in painters)
            if (painter is not PlainPainter)
                painter.SetFactoryColor(order.carColor, 0);
        OwnNumber.Write(order.number, car.CarView.visibleRoot);
        FloorMaker.LayNearest(car.CarView, order.steps.Where(static step => step.Work == null).SelectMany(static step => step.targetParts).Distinct().Select(car.GetCurrentPart).OfType<MainCarPart>());
        SpareParts.Bring(car, order.steps.Where(static step => step.stepType == StepType.Repair).SelectMany(static step => step.targetParts), config.broken);
        foreach (string place in order.steps.Where(static step => step.stepType == StepType.Clean).SelectMany(step => config.TargetsOf(step, car.Container.partsConfig)))
            if (IsReplaced(order, place)) SpareParts.Wear(car.GetCurrentPart(place)!.Object, config.dirt);
        // New parts that are painted later come in primer.
        foreach (string place in places.Where((_, step) => order.steps[step].stepType == StepType.Repaint).SelectMany(static all => all))
            if (car.GetCurrentPart(place) is { Flags.broken: true }) car.GetNotBroken(place)!._painter?.SetFactoryColor(config.primer, 0);
        for (int i = 0; i < order.steps.Count; i++)
            if (order.steps[i].Work is { } work)
                foreach (string place in places[i])
                {
                    if (IsReplacedBefore(place, i)) continue;
                    Neglect(work, place);
                    yield return place;
                }
        // Somebody has begun already, and given up.
        foreach (string place in order.steps.Where(static step => step.stepType == StepType.Custom).SelectMany(static step => step.targetParts)) TakeOff(place);
        TakeUp(0);
    }

    public void Hide(string place)
    {
        unknown.Add(place);
        car.Looks.SetAllInstalledPartsLocked();
        Unlock();
    }

    public void Reveal(string place)
    {
        unknown.Remove(place);
        if (!IsComplete) Unlock();
    }

    public bool IsKnown(string place) => !unknown.Contains(place);

    public bool IsStepDone(int step) => done[step];
    public IReadOnlyList<string> PlacesOf(int step) => places[step];

    /// <summary>Something can be done for it now. Only what lies below comes first: paint before its polish.</summary>
    public bool IsOpen(int step)
    {
        if (done[step]) return false;
        bool isSurface = order.steps[step].Work != null;
        for (int before = 0; before < step; before++)
            if (!done[before] && order.steps[before].Work != null == isSurface && places[before].Exists(places[step].Contains)) return false;
        return !isSurface || places[step].Exists(place => !IsStillWorn(place, step) && !(CanvasOf(place) is { } canvas && begun.Contains((canvas, step)) && IsCovered(canvas)));
    }

    /// <summary>The player would rather do this one now. False while he is at it already, or cannot.</summary>
    public bool TurnTo(int step)
    {
        if (step == Current || !IsOpen(step)) return false;
        TakeUp(step);
        return true;
    }

    /// <summary>Goes on to the next step when this one is done; tells whether it did.</summary>
    public bool TryAdvance()
    {
        SpareParts.Settle(car, tidiesUp: false);
        if (IsComplete) return false;
        if (LooksDone()) FinishStep();
        bool isDone = done[Current] = IsStepDone();
        if (IsComplete) Rest();
        else if (isDone || !IsOpen(Current)) TakeUp(Math.Max(Array.FindIndex([.. Enumerable.Range(0, done.Length)], IsOpen), 0));
        return isDone;
    }

    /// <summary>0 to 1, of the step that is worked on.</summary>
    public float ShareDone()
    {
        if (IsComplete) return 1;
        int done = 0, all = 0;
        if (CurrentStep.Work == null)
        {
            foreach (string place in targets)
                if (IsDone(place)) done++;
            // What had to come off for it goes back on, and is work as well.
            foreach (string place in car.Container.partsConfig.sequence)
                if (!targets.Contains(place) && !car.IsFullInstalledPlaceID(place)) all++;
            all += targets.Count;
            return all == 0 ? 0 : (float)done / all;
        }
        foreach (PaintCanvas canvas in canvases)
        {
            if (!targets.Contains(canvas.entityUID)) continue;
            canvas.GetTotalAndCovered(out int covered, out int total);
            (done, all) = (done + covered, all + total);
        }
        float ready = 1 - (float)targets.Count(place => IsStillWorn(place, Current)) / targets.Count;
        return all == 0 ? 0 : ready * done / all;
    }

    /// <summary>One of the places that this step works on.</summary>
    public bool IsDone(string place) => CurrentStep.stepType switch
    {
        StepType.Repair => car.GetCurrentPart(place) is { Flags: { broken: false, IsInstalled: true } } && car.IsFullInstalledPlaceID(place),
        StepType.BalanceTires => car.GetCurrentPart(place) is { Flags: { isBalanced: true, IsInstalled: true } },
        StepType.Custom => car.IsFullInstalledPlaceID(place),
        _ => !IsStillWorn(place, Current) && (CanvasOf(place) is not { } canvas || IsCovered(canvas)),
    };

    /// <summary>Where nobody can reach anything, nothing is to be done.</summary>
    static bool IsCovered(PaintCanvas canvas)
    {
        canvas.GetTotalAndCovered(out int covered, out int total);
        return covered == total;
    }

    /// <summary>Null for what wears no paint.</summary>
    public PaintCanvas? CanvasOf(string place)
    {
        foreach (PaintCanvas canvas in canvases)
            if (canvas.entityUID == place)
                return canvas;
        return null;
    }

    /// <summary>As if somebody had done all of this step.</summary>
    public void FinishStep()
    {
        foreach (string place in targets)
        {
            if (CurrentStep.Work is { } surface) Cover(CanvasOf(place), new Brush { brushColor = surface == SurfaceWork.Paint ? CurrentStep.targetColor : null });
            else if (car.GetCurrentPart(place) is { } part) Replace(part);
        }
        if (CurrentStep.Work != null) return;
        foreach (string place in car.Container.partsConfig.sequence)
            if (!car.IsFullInstalledPlaceID(place) && car.GetNotBroken(place) is { } missing)
                Fit(missing);
    }

    static void Cover(PaintCanvas? canvas, Brush brush)
    {
        foreach (PaintSurface surface in canvas?.paintSurfaces ?? [])
            foreach (PaintSurface.Cell cell in surface.cells)
                while (cell is { ignored: false, time: < PaintSurface.FillTime }) canvas!.Paint(brush, surface.Transform.PointToWorld(cell.center), default, isCorrect: true);
    }

    void Replace(MainCarPart part)
    {
        if (!car.BrokenFixedPartsMap.TryGetValue(part, out MainCarPart? spare)) spare = part;
        if (part.Flags.broken)
        {
            car.Sequence.BuildSequenceToRemovePart(part.PlaceID, sequence);
            List<MainCarPart> children = [.. sequence.Where(place => place != part.PlaceID && car.IsInstalledPlaceId(place)).Select(car.GetCurrentPart).OfType<MainCarPart>()];
            foreach (MainCarPart child in children) car.TryUninstall(child);
            if (part.Flags.IsInstalled) car.TryUninstall(part);
            Fit(spare);
            SpareParts.Settle(car, tidiesUp: true);
            foreach (MainCarPart child in Enumerable.Reverse(children)) Fit(child);
        }
        else Fit(part);
    }

    /// <summary>With all that hangs on it; it lies beside the car.</summary>
    void TakeOff(string place)
    {
        car.Sequence.BuildSequenceToRemovePart(place, sequence);
        foreach (string one in sequence)
            if (car.IsInstalledPlaceId(one) && car.GetCurrentPart(one) is { } part && car.TryUninstall(part))
                car.Looks.PlaceAsDetached(part, kinematic: false);
    }

    void Fit(MainCarPart part)
    {
        part.Flags.isBalanced = true;
        if (!part.Flags.IsInstalled) car.TryInstallHeldPart(part);
        car.Bolts.SetAllScrewsInstalled(part);
        car.Progress.UpdateStateAndProgress();
    }

    /// <summary>Nothing is left to do; the car is closed.</summary>
    void Rest()
    {
        car.Looks.SetAllInstalledPartsLocked();
        car.Surfaces.SurfaceJob = null;
    }

    /// <summary>Nobody has to search a whole car for the last specks: they go with the last stroke.</summary>
    bool LooksDone()
    {
        if (CurrentStep.Work == null || ShareDone() < LooksWhole) return false;
        foreach (string place in targets)
            if (IsStillWorn(place, Current) || CanvasOf(place)?.GetCoverage() < HardlyOpen)
                return false;
        return true;
    }

    bool IsStepDone()
    {
        foreach (string place in targets)
            if (!IsDone(place))
                return false;
        // A radio is nobody's duty.
        return CurrentStep.Work != null || car.Progress.CheckAllInstalled(car.Container.partsConfig.sequence);
    }

    void TakeUp(int step)
    {
        Rest();
        Current = step;
        targets.Clear();
        targets.AddRange(places[step]);
        Unlock();
        if (CurrentStep.Work is not { } work) return;
        foreach (string place in targets)
            if (place != CarSurfaces.BodyId && car.GetCurrentPart(place) is { } part && CanvasOf(place)?.Object != part.Object)
            {
                Forget(place);
                // A new part comes clean.
                if (!part.Flags.broken && IsReplacedBefore(place, step)) Neglect(work, place);
            }
        List<string> fresh = [.. targets.Where(place => CanvasOf(place) is { } canvas && begun.Add((canvas, step)))];
        if (work == SurfaceWork.Polish) car.Surfaces.SetPartsPolishable(fresh, true, CurrentStep.targetColor, canvases);
        else car.Surfaces.SetPartsPaintable(fresh, true, CurrentStep.targetColor, canvases);
        foreach (PaintCanvas canvas in canvases)
            if (targets.Contains(canvas.entityUID))
                foreach (PaintSurface surface in canvas.paintSurfaces) surface.Enabled = true;
        car.Surfaces.SurfaceJob = new SurfaceJob(work, CurrentStep.targetColor);
    }

    void Unlock()
    {
        for (int i = 0; i < places.Length; i++)
            if (order.steps[i].Work == null && IsOpen(i)) car.Looks.SetPartsUnlocked([.. places[i].Where(place => !unknown.Contains(place))]);
    }

    /// <summary>Nobody works on a part that lies on the floor.</summary>
    void Forget(string place)
    {
        if (CanvasOf(place) is not { } old) return;
        canvases.Remove(old);
        car.Surfaces.PaintCanvases.Remove(old);
        foreach (PaintSurface surface in old.paintSurfaces) surface.Enabled = false;
    }

    void Neglect(SurfaceWork work, string place)
    {
        (MaterialChange look, float fading) = work switch { SurfaceWork.Clean => (config.dirt, 0), SurfaceWork.Polish => (config.dullness, config.fading), _ => (config.oldPaint, 0) };
        car.Surfaces.AddPaintCanvasToAllParts([new PartPaintConfig { partId = place, mode = PartPaintMode.TexturedMaterial, undercoatMaterial = look, fading = fading }],
            useBaseCarColor: false, order.carColor, canvases);
    }

    /// <summary>Nobody paints what is thrown away: its surface waits for the new part.</summary>
    bool IsStillWorn(string place, int step) => order.steps[step].Work != null && IsReplacedBefore(place, step) && car.GetCurrentPart(place) is { Flags.broken: true };

    static bool IsReplaced(RepairOrder order, string place) => order.steps.Exists(step => step.stepType == StepType.Repair && step.targetParts.Contains(place));

    bool IsReplacedBefore(string place, int step) => order.steps.Take(step).Any(earlier => earlier.stepType == StepType.Repair && earlier.targetParts.Contains(place));
}
