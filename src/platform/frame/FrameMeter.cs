using System.Diagnostics;

namespace Kestrum.Platform;

/// <summary>What a frame spends its time on.</summary>
public enum FrameWork { Input, Physics, Components, Routines, Late, Drawing }

/// <summary>Notes how long each kind of work takes, frame by frame. Give it to <see cref="Stage.Meter"/>.</summary>
public sealed class FrameMeter(int frames)
{
    readonly float[][] milliseconds = [.. Enum.GetValues<FrameWork>().Select(_ => new float[frames])];
    readonly long[] bytes = new long[frames];
    long since, bytesBefore, steps, engine;

    public int Frames { get; private set; }
    public bool IsFull => Frames == frames;

    /// <summary>The one in the middle, and the one that only every hundredth is longer than.</summary>
    public (float Median, float Longest99) Of(FrameWork work) => Rank([.. milliseconds[(int)work].Take(Frames)]);

    public (float Median, float Longest99) OfAll() => Rank([.. Enumerable.Range(0, Frames).Select(frame => milliseconds.Sum(work => work[frame]))]);

    /// <summary>What it took in the worst frame.</summary>
    public float Longest(FrameWork work) => milliseconds[(int)work].Take(Frames).DefaultIfEmpty().Max();

    /// <summary>In the middle one: now and then a list grows.</summary>
    public long BytesAFrame => bytes.Take(Frames).Order().ElementAt(Frames / 2);

    /// <summary>How many times as long all steps of the physics took as the bare engine and its tyres did.</summary>
    public double StepsToEngine => engine == 0 ? 0 : (double)steps / engine;

    internal void NoteStep(long step, long engineInIt) => (steps, engine) = (steps + step, engine + engineInIt);

    internal void Begin()
    {
        bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        since = Stopwatch.GetTimestamp();
    }

    internal void Note(FrameWork work)
    {
        if (since == 0) return; // it was switched on within a frame
        long now = Stopwatch.GetTimestamp();
        if (!IsFull) milliseconds[(int)work][Frames] += (float)Stopwatch.GetElapsedTime(since, now).TotalMilliseconds;
        since = now;
    }

    internal void End()
    {
        if (IsFull || since == 0) return;
        bytes[Frames] = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
        Frames++;
    }

    static (float, float) Rank(float[] times)
    {
        Array.Sort(times);
        return times.Length == 0 ? default : (times[times.Length / 2], times[Math.Min(times.Length - 1, times.Length * 99 / 100)]);
    }
}
