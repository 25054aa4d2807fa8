using System.Diagnostics;

namespace Kestrum.Platform;

/// <summary>Draws smaller pictures while frames take too long, and larger ones again when there is time to spare.</summary>
sealed class PictureScale
{
    const double TooLong = 33, TimeToSpare = 19;

    /// <summary>No picture takes that long: the computer slept, or a place was loaded.</summary>
    const double Pause = 1000;

    const int FramesToJudge = 30;
    const float Step = 0.86f;

    long last;
    double total;
    int frames;
    Quality? wanted, adapted;

    /// <summary>Frames take too long though the picture is as small as it may be.</summary>
    public bool IsTooSlow { get; private set; }

    /// <summary>Once for each picture of the window.</summary>
    public Quality Adapt(Quality quality)
    {
        if (quality.SmallestScale >= quality.Scale) return quality;
        if (wanted != quality) (wanted, adapted, frames, total, IsTooSlow) = (quality, quality, 0, 0, false);

        long now = Stopwatch.GetTimestamp();
        double taken = Stopwatch.GetElapsedTime(last, now).TotalMilliseconds;
        last = now;
        if (taken > Pause) return adapted!;
        total += taken;
        if (++frames < FramesToJudge) return adapted!;

        double average = total / frames;
        (frames, total) = (0, 0);
        float scale = average > TooLong ? adapted!.Scale * Step : average < TimeToSpare ? adapted!.Scale / Step : adapted!.Scale;
        scale = Math.Clamp(scale, quality.SmallestScale, quality.Scale);
        IsTooSlow = average > TooLong && scale == adapted.Scale;
        if (scale != adapted.Scale) adapted = quality with { Scale = scale };
        return adapted;
    }
}
