/*
 * Times one frame of the stereo and one mixed block, then finds what the player's own tunes weigh
 * by comparing the managed heap before and after they are dropped. Music has to be playing when it
 * starts. Afterwards the music is stopped and userConfigs is empty.
 */
using System.Diagnostics;

namespace Kestrum;

/// <summary>Tells what loud music costs.</summary>
static class MusicMeasure
{
    const int Frames = 60, Tries = 12, BlockFrames = 512;

    public static IEnumerator<Wait> Print(InteriorSound stereo)
    {
        if (!stereo.isActive) throw new DemoFailure("there is no music to measure");
        var block = new float[BlockFrames * 2];
        (double frame, long frameBytes) = Measure(() => stereo.EveryFrame(1 / 60f));
        (double mix, long mixBytes) = Measure(() => stereo.Stage.Mixer.Mix(block));
        // Milliseconds of sound in one block; mixing that took longer than this could not keep up.
        double period = BlockFrames * 1000.0 / Mixer.Rate;
        Console.WriteLine($"music: spectrum and effects {frame:0.000} ms and {frameBytes} bytes a frame; mixing {mix:0.00} ms and {mixBytes} bytes a block, {mix / period:0.0%} of its time");
        List<CarMusicConfig> own = GameWorld.Self.musicDb.userConfigs;
        // Counted now, because own is the live list and is emptied before the count is printed.
        int count = own.Count;
        long all = GC.GetTotalMemory(forceFullCollection: true);
        stereo.Stop();
        stereo.source.Clip = null;
        own.Clear();
        // The last one fades out, and its decoder goes home.
        yield return Wait.RealSeconds(0.5f);
        long rest = GC.GetTotalMemory(forceFullCollection: true);
        Console.WriteLine($"music: {count} own tunes, one of them playing, take {(all - rest) / 1048576.0:0.0} MiB");
    }

    /// <summary>Milliseconds and bytes for each time. Other programs want the machine, too, so the quickest of several tries counts.</summary>
    static (double, long) Measure(Action work)
    {
        double best = double.MaxValue;
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Tries; i++)
        {
            long begun = Stopwatch.GetTimestamp();
            for (int k = 0; k < Frames; k++) work();
            best = Math.Min(best, Stopwatch.GetElapsedTime(begun).TotalMilliseconds / Frames);
        }
        // Time comes from the best try, but bytes are averaged over all 720 calls in whole
        // numbers, so less than one byte a call shows as 0.
        return (best, (GC.GetAllocatedBytesForCurrentThread() - before) / (Frames * Tries));
    }
}
