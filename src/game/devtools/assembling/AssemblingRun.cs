/*
 * Plays two sessions of the game on one temporary save folder and checks that the half-built car
 * survives the restart. Each call of Play starts a stage of its own, waits for the bench to have
 * its car and hands that to the callback. The first session builds part of the car and describes
 * it; the second compares that description before it touches anything, then builds on to the end.
 */
namespace Kestrum;

/// <summary>Builds a whole car without a window and tells how it goes. In the middle it saves, ends the game, starts it anew and goes on.</summary>
sealed class AssemblingRun(Content content, ECarID carId)
{
    const float Frame = 1f / 60;

    /// <summary>In milliseconds.</summary>
    const long LongestWait = 60_000;

    /// <summary>More than a complete car: the radio, too.</summary>
    const float Everything = 2;

    readonly SaveFolder saves = new(Path.Combine(Path.GetTempPath(), $"kestrum-{Guid.NewGuid():N}"));

    /// <summary>True when the car was finished.</summary>
    public bool Run()
    {
        try
        {
            string before = "", after = "";
            // Both sessions share it, so the second does not repeat what the first has told.
            var news = new HashSet<string>();
            Play(car =>
            {
                Tell(car);
                var builder = new StubbornBuilder(car, news);
                builder.BuildUpTo(0.75f);
                builder.GoHomeInTheMiddle();
                before = Describe(car);
            });
            Console.WriteLine("\nSaved; the game ends and starts again.\n");
            bool isFinished = false;
            Play(car =>
            {
                after = Describe(car);
                Console.WriteLine(before == after ? "Every part and every bolt is as it was." : $"Something changed:\n{before}\n{after}");
                var builder = new StubbornBuilder(car, news);
                builder.BuildUpTo(Everything);
                // Finish stands first because it prints the final report, which is wanted even
                // when the two descriptions differ.
                isFinished = builder.Finish() && before == after;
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
        // The bench reads this id when it spawns its car, so it is set as soon as the data exist
        // and before any further frame.
        start.world.Data.gpd.carId = carId;

        CarBench? bench = null;
        long begun = Environment.TickCount64;
        while (bench?.Car == null)
        {
            stage.RunFrame(Frame);
            Thread.Sleep(1); // files are read beside the game, and frames without pictures fly past
            // The bench is looked for until it is found; then the loop waits for its Car, which is
            // set only after the parts are ready for assembling.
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

    /// <summary>
    /// Sorted by place, so that the order in the dictionary cannot look like a change. An installed
    /// part with two of three bolts turned ends in "on ||.".
    /// </summary>
    static string Describe(CarView car) => string.Join('\n', car.Assembler!.Container.PartsDataMap.Values.OrderBy(place => place.placeId, StringComparer.Ordinal)
        .Select(place => $"{place.placeId}: {place.uid} {(place.installed ? "on" : "off")} {string.Concat(place.screwsStates.Select(bolt => bolt.installed ? '|' : '.'))}"));
}
