using System.Diagnostics;

namespace Kestrum.Platform;

/// <summary>Lets long work rest until the next frame whenever it has taken its share of this one.</summary>
sealed class Slice(Scenes scenes, Tasks tasks)
{
    long start = Stopwatch.GetTimestamp();

    public async ValueTask PauseIfLong()
    {
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds < scenes.MillisecondsAFrame) return;
        await tasks.NextFrame();
        start = Stopwatch.GetTimestamp();
    }
}
