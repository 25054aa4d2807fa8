using System.Diagnostics;

namespace Kestrum.Platform;

/// <summary>Lets long work rest until the next frame whenever it has taken its share of this one.</summary>
public sealed class Slice(Stage stage)
{
    long start = Stopwatch.GetTimestamp();

    public async ValueTask PauseIfLong()
    {
        if (stage.Scenes.HasTime(start)) return;
        await stage.Tasks.NextFrame();
        start = Stopwatch.GetTimestamp();
    }
}
