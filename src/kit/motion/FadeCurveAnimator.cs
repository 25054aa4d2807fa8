/*
 * Writes the value of a curve to the opacity of the CanvasGroup while the share of time passed
 * runs on. Both directions go through Fade, which keeps one routine at a time.
 */
namespace Kestrum;

/// <summary>Fades everything below it along curves that tell the opacity.</summary>
[Needs<CanvasGroup>]
public sealed class FadeCurveAnimator : Component
{
    [Authored] float inTime;
    [Authored] float outTime;
    [Authored] Curve fadeInCurve = Curve.Linear;
    /// <summary>
    /// Falls in a straight line from 1 at the start to 0 at the end.
    /// </summary>
    [Authored] Curve fadeOutCurve = new(new CurveKey(0, 1, -1, -1), new CurveKey(1, 0, -1, -1));

    /// <summary>Fades also while the game stands still.</summary>
    [Authored] bool timeScaleIgnore;

    Routine? animating;

    public void FadeIn(Action? callback)
    {
        if (Object.ActiveInTree) Fade(inTime, fadeInCurve, callback, hide: false);
        else Clog.Log($"[FadeCurveAnimator] '{Object.Path}' is switched off and does not fade in");
    }

    public void FadeOut(bool hide, Action? callback)
    {
        // When it is not active in the tree, nothing fades, nothing is hidden and the callback is
        // not called.
        if (Object.ActiveInTree) Fade(outTime, fadeOutCurve, callback, hide);
    }

    void Fade(float seconds, Curve curve, Action? callback, bool hide)
    {
        CanvasGroup group = Object.Get<CanvasGroup>()!;
        // Two routines would write the same opacity in turns.
        animating?.Stop();
        animating = StartRoutine(AnimationCoroutines.Over(Stage.Clock, seconds, share => group.Alpha = curve.Evaluate(share), () =>
        {
            // Called before the object goes off, so the callback still finds it active.
            callback?.Invoke();
            if (hide) Object.Active = false;
        }, timeScaleIgnore));
    }
}
