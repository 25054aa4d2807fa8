/*
 * Assembles a car through the same calls as the mouse at the bench, but by trial. BuildUpTo goes
 * over the open places pass by pass; TryPutOn attempts a part and lets the game run on if it fits,
 * and TurnBolts then turns its bolts and reports. GoHomeInTheMiddle leaves one part half bolted,
 * and Finish judges the result. The set of news comes from the caller, so several builders can
 * share it.
 */
namespace Kestrum;

/// <summary>Builds a car like somebody who tries every part again and again, and tells how it goes. What was news once is not told again.</summary>
sealed class StubbornBuilder(CarView car, HashSet<string> news)
{
    const float Frame = 1f / 60;

    readonly CarAssembler assembler = car.Assembler!;

    CarData Data => assembler.Container.carData;

    /// <summary>Tries whatever lies about, in no sensible order, and turns whatever is loose.</summary>
    public void BuildUpTo(float share)
    {
        bool gotFurther = true;
        while (gotFurther && Data.progress < share)
        {
            // A pass in which no part could be worked on ends the building, even below the wanted
            // share.
            gotFurther = false;
            foreach (MainCarPart part in OpenParts())
            {
                if (Data.progress >= share) return;
                // A part that is on but has loose bolts skips the attempt and only gets its bolts
                // turned. So a half-bolted part is finished after a restart.
                if (!part.Flags.IsInstalled && !TryPutOn(part)) continue;
                TurnBolts(part, int.MaxValue);
                gotFurther = true;
            }
        }
    }

    /// <summary>One more part, with only half of its bolts.</summary>
    public void GoHomeInTheMiddle()
    {
        // The search itself does the work: each candidate is really tried until one stays on. With
        // five bolts, two are turned and three stay loose.
        if (OpenParts().OfType<CarPartWithScrews>().FirstOrDefault(part => part.ScrewsCount > 1 && TryPutOn(part)) is { } last) TurnBolts(last, last.ScrewsCount / 2);
    }

    /// <summary>True when nothing is missing.</summary>
    public bool Finish()
    {
        Console.WriteLine($"\n{Data.progress:0 %} done. Drives: {YesNo(Data.canDrive)}. Can be painted: {YesNo(Data.canPaint)}. Complete: {YesNo(assembler.IsCarAssembled)}.");
        Console.WriteLine($"Fuel {Data.liquidFuel.amount01:0 %}, oil {Data.liquidOil.amount01:0 %}, antifreeze {Data.liquidAntifreeze.amount01:0 %}, washing fluid {Data.liquidWashingFluid.amount01:0 %}, battery {Data.batteryCharge:0 %}.");
        bool isFinished = Data is { progress: 1, canDrive: true } && assembler.IsCarAssembled;
        if (!isFinished) assembler.Diagnostics.LogAllStates();
        return isFinished;

        static string YesNo(bool value) => value ? "yes" : "no";
    }

    /// <summary>
    /// A fixed list for one pass, in the order of the keys; what is installed during the pass does
    /// not disturb it. Places without a current part drop out.
    /// </summary>
    MainCarPart[] OpenParts() =>
        [.. assembler.Container.allCarParts.Keys.Order().Where(place => !assembler.IsFullInstalledPlaceID(place)).Select(assembler.GetCurrentPart).OfType<MainCarPart>()];

    bool TryPutOn(MainCarPart part)
    {
        assembler.SetHeldPart(part);
        bool fits = part.Flags.IsMusic ? assembler.Music.TryInstallMusicHeldPart(part, ignoreRequirements: false) : assembler.TryInstallHeldPart(part);
        // Told before the reset, since Refuse reads the list of missing places that belongs to
        // this attempt.
        if (!fits) Refuse(part);
        assembler.OnResetHeldPart(part);
        // Half a second of game time for the part to settle in its place.
        if (fits) car.Stage.RunFrames(30, Frame);
        return fits;
    }

    void Refuse(MainCarPart part)
    {
        // A place that is installed and still listed as missing lacks only its bolts.
        IEnumerable<string> missing = assembler.Container.MustInstallList.Select(place => assembler.IsInstalledPlaceId(place) ? $"the bolts of {place}" : place);
        string reason = string.Join(", ", missing.DefaultIfEmpty(Data.isEngineInstalled ? "more of the car" : "the engine"));
        Console.WriteLine($"       {part.PlaceID} is refused; it needs {reason}");
    }

    void TurnBolts(MainCarPart part, int most)
    {
        var loose = new List<int>();
        assembler.Bolts.GetUnscrewedBolts(part.ID, loose);
        int turned = Math.Min(most, loose.Count);
        for (int i = 0; i < turned; i++)
        {
            // Reached only with loose bolts, so a part without any never meets the cast.
            assembler.Bolts.ScrewBolt(part, ((CarPartWithScrews)part).Screws[loose[i]], true);
            car.Stage.RunFrames(3, Frame);
        }
        // Two of five turned gives ", 2 of 5 bolts", a single one ", 1 bolt", none nothing.
        string bolts = loose.Count == 0 ? "" : $", {(turned < loose.Count ? $"{turned} of " : "")}{loose.Count} {(loose.Count == 1 ? "bolt" : "bolts")}";
        Console.WriteLine($"{Data.progress,5:0 %}  {part.PlaceID}{bolts}");
        TellNews();
    }

    void TellNews()
    {
        // Stands first, so that the checks below already see the car with its engine.
        if (!Data.isEngineInstalled && Readiness.CheckIfEngineReady(car, out _))
        {
            Tell(true, "The engine is complete and goes into the car.");
            assembler.Readiness.SetEngineAttachedView();
        }
        Tell(Data.canPaint, "It can be painted.");
        Tell(Data.canDrive, "It can drive.");
        Tell(assembler.IsCarAssembled, "Nothing is missing any more.");
        Tell(car.State.canPlayMusic, "It plays music.");

        void Tell(bool isTrue, string what)
        {
            // isTrue is asked first; otherwise something not yet true would be noted as told and
            // never be printed.
            if (isTrue && news.Add(what)) Console.WriteLine($"     * {what}");
        }
    }
}
