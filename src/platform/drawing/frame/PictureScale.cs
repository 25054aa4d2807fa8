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

    // What is drawn in turns is a quarter already; less only pays for large windows.
    const float SmallestInTurns = 0.75f;

    long last;
    double total;
    int frames;
    Quality? wanted, adapted, whole;
    bool showedFilm, areFilmsTooLong;

    /// <summary>Frames take too long though the picture is as small as it may be.</summary>
    public bool IsTooSlow { get; private set; }

    /// <summary>Once for each picture of the window.</summary>
    /// <param name="isFilm">As <see cref="Drawing.IsFilm"/>.</param>
    /// <param name="isLive">As <see cref="Drawing.IsLive"/>.</param>
    public Quality Adapt(Quality quality, bool canTakeTurns, bool isFilm, bool isLive)
    {
        if (wanted != quality) (wanted, adapted, whole, frames, total, IsTooSlow, areFilmsTooLong) = (quality, quality, quality with { TakesTurns = false }, 0, 0, false, false);
        bool showsWhole = isFilm && canTakeTurns && quality is { TakesTurns: true, HasWholeFilms: true } && !areFilmsTooLong;
        Quality now = showsWhole ? whole! : adapted!;
        if (!isLive || quality.SmallestScale >= quality.Scale) return now;

        long time = Stopwatch.GetTimestamp();
        double taken = Stopwatch.GetElapsedTime(last, time).TotalMilliseconds;
        last = time;
        if (showsWhole != showedFilm) (showedFilm, frames, total) = (showsWhole, 0, 0);
        if (taken > Pause) return now;
        total += taken;
        if (++frames < FramesToJudge) return now;

        double average = total / frames;
        (frames, total) = (0, 0);
        if (showsWhole)
        {
            areFilmsTooLong = average > TooLong;
            return now;
        }
        Quality next = average > TooLong ? Less(adapted!, canTakeTurns) : average < TimeToSpare ? More(adapted!) : adapted!;
        IsTooSlow = average > TooLong && next == adapted;
        adapted = next;
        return adapted;
    }

    Quality Less(Quality now, bool canTakeTurns) =>
        now with { Scale = MathF.Max(now.Scale * Step, canTakeTurns && now.TakesTurns ? MathF.Min(SmallestInTurns, now.Scale) : wanted!.SmallestScale) };

    Quality More(Quality now) =>
        now.Scale < wanted!.Scale ? now with { Scale = MathF.Min(now.Scale / Step, wanted.Scale) } : wanted;
}
