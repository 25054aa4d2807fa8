using System.Diagnostics;

namespace Kestrum;

/// <summary>Tells what loud music costs.</summary>
static class MusicMeasure
{
    const int Frames = 600, BlockFrames = 512;

    public static IEnumerator<Wait> Print(InteriorSound stereo)
    {
        if (!stereo.isActive) throw new DemoFailure("there is no music to measure");
        Run(stereo, 60);
        long before = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        Run(stereo, Frames);
        double frame = watch.Elapsed.TotalMilliseconds / Frames;
        long frameBytes = (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;

        var block = new float[BlockFrames * 2];
        before = GC.GetAllocatedBytesForCurrentThread();
        watch.Restart();
        for (int i = 0; i < Frames; i++) stereo.Stage.Mixer.Mix(block);
        double mix = watch.Elapsed.TotalMilliseconds / Frames, period = BlockFrames * 1000.0 / Mixer.Rate;
        long mixBytes = (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
        Console.WriteLine($"music: spectrum and effects {frame:0.000} ms and {frameBytes} bytes a frame; mixing {mix:0.00} ms and {mixBytes} bytes a block, {mix / period:0.0%} of its time");
        List<CarMusicConfig> own = GameWorld.Self.musicDb.userConfigs;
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

    static void Run(InteriorSound stereo, int frames)
    {
        for (int i = 0; i < frames && stereo.isActive; i++) stereo.EveryFrame(1 / 60f);
    }
}
