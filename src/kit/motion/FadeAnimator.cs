/*
 * Starts two independent things per order: a timer that calls back after an authored time, and the
 * fades of the listed elements. The callback follows that time alone, whatever delays and
 * durations the elements have.
 */
namespace Kestrum;

/// <summary>Fades several pieces of a screen in or out together.</summary>
public sealed class FadeAnimator : Component
{
    [Authored] List<FadeElement> elements = [];
    [Authored] float callbackSlideInTime;
    [Authored] float callbackSlideOutTime;

    public void FadeIn(Action? callback)
    {
        StartRoutine(SlideAnimator.DelayedCallback(callbackSlideInTime, callback));
        foreach (FadeElement element in elements) element.FadeIn();
    }

    public void FadeOut(Action? callback)
    {
        StartRoutine(SlideAnimator.DelayedCallback(callbackSlideOutTime, callback));
        foreach (FadeElement element in elements) element.FadeOut();
    }
}
