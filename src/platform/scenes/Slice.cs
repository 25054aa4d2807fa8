using System.Diagnostics;

namespace Kestrum.Platform;

/// <summary>Lets long work rest until the next frame whenever it has taken its share of this one.</summary>
sealed class Slice(Tasks tasks, float milliseconds)
{
    long start = Stopwatch.GetTimestamp();

    public async ValueTask PauseIfLong()
    {
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds) return;
        await tasks.NextFrame();
        start = Stopwatch.GetTimestamp();
    }
}
