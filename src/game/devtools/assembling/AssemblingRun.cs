namespace Kestrum;

/// <summary>
/// Builds a whole car without a window and tells how it goes, like a stubborn person who tries every part again and again.
/// In the middle it saves, ends the game, starts it anew and goes on.
/// </summary>
sealed class AssemblingRun(Content content, ECarID carId)
{
    const float Frame = 1f / 60;

    /// <summary>In milliseconds.</summary>
    const long LongestWait = 60_000;

    /// <summary>More than a complete car: the radio, too.</summary>
    const float Everything = 2;

    readonly SaveFolder saves = new(Path.Combine(Path.GetTempPath(), $"kestrum-{Guid.NewGuid():N}"));
    int refusals;

    /// <summary>True when the car was finished.</summary>
    public bool Run()
    {
        try
        {
            string before = "", after = "";
            Play(car =>
            {
                Tell(car);
                BuildUpTo(car, 0.75f);
                before = Describe(car);
            });
            Console.WriteLine("\nSaved; the game ends and starts again.\n");
            bool isFinished = false;
            Play(car =>
            {
                after = Describe(car);
                Console.WriteLine(before == after ? "Every part and every bolt is as it was." : $"Something changed:\n{before}\n{after}");
                BuildUpTo(car, Everything);
                isFinished = Finish(car) && before == after;
            });
            return isFinished;
        }
        finally
        {
            if (Directory.Exists(saves.Path)) Directory.Delete(saves.Path, recursive: true);
        }
    }

    void Play(Action<CarView> play)
    {
        using var stage = new Stage(content);
        stage.Log.Written += static line => { if (line.Contains("Error")) Console.WriteLine(line); };
        GlobalGameInit start = stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        (start.Saves, start.FirstScene) = (saves, "bench");
        while (start.world?.Data.gpd == null) stage.RunFrame(Frame);
        start.world.Data.gpd.carId = carId;

        CarBench? bench = null;
        long begun = Environment.TickCount64;
        while (bench?.Car == null)
        {
            stage.RunFrame(Frame);
            Thread.Sleep(1); // files are read beside the game, and frames without pictures fly past
            bench ??= stage.Scenes.FindFirst<CarBench>();
            if (Environment.TickCount64 - begun > LongestWait) throw new ContentException($"{carId} never got ready; the lines above tell why");
        }
        play(bench.Car);
        stage.Quit();
    }

    void Tell(CarView car)
    {
        CarAssemblingContainer container = car.Assembler!.Container;
        int bolts = car.carParts.OfType<CarPartWithScrews>().Sum(part => part.ScrewsCount);
        Console.WriteLine($"{GameWorld.Self.carsDb.meta[carId].viewName}: {container.totalCount} places, {bolts} bolts, {container.installedCount} places done.");
    }

    /// <summary>Tries whatever lies about, in no sensible order.</summary>
    void BuildUpTo(CarView car, float share)
    {
        CarAssembler assembler = car.Assembler!;
        bool gotFurther = true;
        while (gotFurther && assembler.Container.carData.progress < share)
        {
            gotFurther = false;
            foreach (string place in assembler.Container.allCarParts.Keys.Order())
            {
                if (assembler.Container.carData.progress >= share) return;
                if (assembler.GetCurrentPart(place) is { Flags.IsInstalled: false } part && Try(car, part)) gotFurther = true;
            }
        }
    }

    bool Try(CarView car, MainCarPart part)
    {
        CarAssembler assembler = car.Assembler!;
        assembler.SetHeldPart(part);
        bool fits = part.Flags.IsMusic ? assembler.TryInstallMusicHeldPart(part, ignoreRequirements: false) : assembler.TryInstallHeldPart(part);
        string missing = string.Join(", ", assembler.Container.MustInstallList);
        assembler.OnResetHeldPart(part);
        if (!fits)
        {
            refusals++;
            Console.WriteLine($"  {part.PlaceID}: refused, {(missing == "" ? "the car is not far enough" : $"first {missing}")}");
            return false;
        }

        car.Stage.RunFrames(30, Frame);
        var bolts = new List<int>();
        assembler.GetUnscrewedBolts(part.ID, bolts);
        foreach (int bolt in bolts)
        {
            assembler.ScrewBolt(part, ((CarPartWithScrews)part).Screws[bolt], true);
            car.Stage.RunFrames(3, Frame);
        }
        if (!assembler.Container.carData.isEngineInstalled && CarAssembler.CheckIfEngineReady(car, out _))
        {
            assembler.SetEngineAttachedView();
            Console.WriteLine("       The engine is complete and goes into the car.");
        }
        Console.WriteLine($"{assembler.Container.carData.progress,5:0 %}  {part.PlaceID}{(bolts.Count == 0 ? "" : $", {bolts.Count} {(bolts.Count == 1 ? "bolt" : "bolts")}")}");
        return true;
    }

    bool Finish(CarView car)
    {
        CarAssembler assembler = car.Assembler!;
        CarData data = assembler.Container.carData;
        assembler.UpdateStateAndProgress();
        Console.WriteLine($"\n{data.progress:0 %} done after {refusals} refusals. Drives: {YesNo(data.canDrive)}. Can be painted: {YesNo(data.canPaint)}. Complete: {YesNo(assembler.IsCarAssembled)}.");
        string missing = assembler.GetFirstUninstalledPlaceId();
        if (missing != "") Console.WriteLine($"Still open: {missing}.");
        return data.progress == 1 && data.canDrive && assembler.IsCarAssembled;

        static string YesNo(bool value) => value ? "yes" : "no";
    }

    static string Describe(CarView car) => string.Join('\n', car.Assembler!.Container.PartsDataMap.Values.OrderBy(place => place.placeId, StringComparer.Ordinal)
        .Select(place => $"{place.placeId}: {place.uid} {(place.installed ? "on" : "off")} {string.Concat(place.screwsStates.Select(bolt => bolt.installed ? '|' : '.'))}"));
}
