using System.Diagnostics;
using System.Text.Json;

namespace Kestrum;

/// <summary>Prints what the frames of a scene cost, as JSON. The figures are processor time; with software drawing the picture is in them too.</summary>
static class Measurement
{
    const int WarmUpFrames = 240, Frames = 600;

    public static void Print(Window window, Stage stage, string scene, int reloads, int drawEvery)
    {
        for (int i = 0; i < WarmUpFrames; i++) RunFrame(i);
        SpareMemory.ClearUp(); // as in play, where a loading screen covers it

        (double main, double all) before = Worked();
        var meter = stage.Meter = new FrameMeter(Frames);
        for (int i = 0; i < Frames; i++) RunFrame(i);
        stage.Meter = null;
        (double main, double all) after = Worked();

        Console.WriteLine(JsonSerializer.Serialize(new
        {
            scene,
            quality = stage.Drawing.Quality.Tier,
            frames = Frames,
            milliseconds = Enum.GetValues<FrameWork>().ToDictionary(work => work.ToString().ToLowerInvariant(), work => Shown(meter.Of(work))),
            wholeFrame = Shown(meter.OfAll()),
            // These hold on a busy machine too, where the clock on the wall runs on while others work.
            processorMilliseconds = new { thisThread = Math.Round((after.main - before.main) / Frames, 2), allThreads = Math.Round((after.all - before.all) / Frames, 2) },
            physicsStepsToEngine = Math.Round(meter.StepsToEngine, 2),
            bytesAFrame = meter.BytesAFrame,
            triangles = stage.Drawing.Triangles,
            drawCalls = stage.Drawing.Calls,
            pictureScale = MathF.Round(stage.Drawing.Scale, 2),
            textureMB = stage.Drawing.TextureBytes / 1_000_000,
            memoryMB = Environment.WorkingSet / 1_000_000,
            grownMBOverReloads = reloads > 0 ? GrowthOver(reloads, window, stage, scene) : (double?)null,
        }, new JsonSerializerOptions { WriteIndented = true }));

        void RunFrame(int frame)
        {
            window.Draws = frame % drawEvery == drawEvery - 1;
            long begun = Stopwatch.GetTimestamp();
            window.RunFrame(1f / 60);
            // No faster than in play, where code has time to get warm.
            TimeSpan rest = TimeSpan.FromSeconds(1 / 60.0) - Stopwatch.GetElapsedTime(begun);
            if (rest > TimeSpan.Zero) Thread.Sleep(rest);
        }
    }

    /// <summary>Milliseconds of processor time since the game began: of the game's own thread, and of all but the compiler's.</summary>
    public static (double Main, double All) Worked()
    {
        using Process process = Process.GetCurrentProcess();
        // Only some systems call the first thread by the number of the program.
        ProcessThread? main = process.Threads.Cast<ProcessThread>().FirstOrDefault(thread => thread.Id == process.Id);
        return (main?.TotalProcessorTime.TotalMilliseconds ?? 0, process.TotalProcessorTime.TotalMilliseconds - Translating(process));
    }

    /// <summary>What .NET has spent on making code faster, which ends some minutes after the start. Only Linux tells what a thread is for.</summary>
    static double Translating(Process process)
    {
        if (!OperatingSystem.IsLinux()) return 0;
        double spent = 0;
        foreach (ProcessThread thread in process.Threads)
        {
            try
            {
                if (File.ReadAllText($"/proc/self/task/{thread.Id}/comm").StartsWith(".NET Tier")) spent += thread.TotalProcessorTime.TotalMilliseconds;
            }
            catch (Exception gone) when (gone is IOException or InvalidOperationException or System.ComponentModel.Win32Exception) { }
        }
        return spent;
    }

    static object Shown((float Median, float Longest99) times) => new { median = MathF.Round(times.Median, 3), ninetyNinth = MathF.Round(times.Longest99, 3) };

    static double GrowthOver(int reloads, Window window, Stage stage, string scene)
    {
        Reload(10); // caches are full from then on
        long before = Used();
        Reload(reloads);
        return Math.Round((Used() - before) / 1e6, 1);

        void Reload(int times)
        {
            for (int i = 0; i < times; i++)
            {
                stage.Scenes.Load(scene);
                window.RunFrame(1f / 60);
                stage.Content.FreeUnused();
            }
        }

        static long Used() => GC.GetTotalMemory(forceFullCollection: true);
    }
}
