using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Whether the eye moves so fast that nobody sees the finest points of what stands still.</summary>
sealed class Haste
{
    // In metres from one picture to the next; farther ones are cuts.
    const float LongStep = 0.25f, Cut = 6;

    // It begins after some pictures and ends later than that, so that nothing flickers at corners.
    const int Begins = 8, Ends = 24;

    Vector3 last;
    int lasts;
    bool isOn;

    /// <summary>Once for each picture of the player's own eyes.</summary>
    public bool Notice(Vector3 eye)
    {
        float step = Vector3.Distance(eye, last);
        last = eye;
        if (step < Cut) lasts = Math.Clamp(lasts + (step > LongStep ? Ends / Begins : -1), 0, Ends);
        return isOn = lasts == Ends || isOn && lasts > 0;
    }
}
