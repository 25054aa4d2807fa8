/*
 * Runs the alpha of one image between 0 and 1 in a routine on real time, which each new fade or
 * ShowFull stops before setting its own alpha.
 */
namespace Kestrum;

/// <summary>A picture over the whole screen that fades in and out.</summary>
public sealed class FadeImage : Component
{
    [Authored] Image image = null!;
    [Authored] float fadeInTime = 0.2f;
    [Authored] float fadeOutTime = 0.2f;

    Routine? animating;

    /// <summary>
    /// Starts from alpha 0 whatever the image shows now, so a call halfway through a fade jumps
    /// first.
    /// </summary>
    public void FadeIn(Action? callback) => Fade(0, 1, fadeInTime, callback);
    public void FadeOut(Action? callback) => Fade(1, 0, fadeOutTime, callback);

    public void ShowFull()
    {
        animating?.Stop();
        Prepare();
        SetAlpha(1);
    }

    public void SetAlpha(float alpha) => MiscUtils.SetAlpha(image, alpha);

    void Prepare()
    {
        Object.Active = true;
        image.Object.Active = true;
        image.Enabled = true;
    }

    void Fade(float from, float to, float seconds, Action? callback)
    {
        Prepare();
        animating?.Stop();
        animating = StartRoutine(AnimationCoroutines.Over(Stage.Clock, seconds, share => SetAlpha(float.Lerp(from, to, share)), callback, isRealTime: true));
    }
}
