namespace Kestrum;

/// <summary>Slats that close over an image and open again, when a mode changes.</summary>
[Needs<Image>]
public sealed class FadeBlindsEffect : Component
{
    [Authored] float openTime = 1;
    [Authored] float closeTime = 0.5f;

    Routine? moving;

    /// <summary>Hides itself at the end.</summary>
    public void Open() => Run(openTime, share => 1 - share, Hide);
    public void Close() => Run(closeTime, share => share, null);
    public void Hide() => Object.Active = false;

    void Run(float seconds, Func<float, float> closed, Action? onEnd)
    {
        Object.Active = true;
        moving?.Stop();
        ImageEffect effect = Object.Get<Image>()!.Effect!;
        moving = StartRoutine(AnimationCoroutines.Over(Stage.Clock, seconds, share => effect.Numbers["progress"] = closed(share), onEnd));
    }
}
