/*
 * Slides two bars in from above and below by shifting them from their resting places. Each move
 * runs through Slide, which stops the one before, so only one routine drives the bars. AnimateOut
 * switches the whole object off and AnimateIn switches it on again, whereas Off hides just the
 * bars, and SetIn expects the object to be on already.
 */
namespace Kestrum;

/// <summary>Two dark bars that make a film of what is seen between them.</summary>
public sealed class CinematicBordersUI : Component
{
    [Authored] Rect top = null!;
    [Authored] Rect bottom = null!;
    [Authored] float timeIn = 0.36f;
    [Authored] float timeOut = 0.18f;

    Routine? animating;

    /// <summary>Whoever has seen enough of the film.</summary>
    public static bool IsSkipped(Input input) => input.WasPressed(Key.LeftButton) || input.WasPressed(Key.Escape) || input.WasPressed(Key.E) || input.WasPressed(Key.Enter) || input.WasPressed(Key.South);

    public void SetIn()
    {
        Stop();
        Show(1);
    }

    public void AnimateIn(Action? callback)
    {
        Object.Active = true;
        Slide(timeIn, share => Show(Ease.OutCubic.At(share)), callback);
    }

    /// <summary>Switches itself off when they are out.</summary>
    public void AnimateOut(Action? callback) => Slide(timeOut, share => Show(1 - Ease.InCubic.At(share)), () =>
    {
        // Runs while the object is still on; the object goes off afterwards, whatever the callback
        // has started on it.
        callback?.Invoke();
        Object.Active = false;
    });

    public void Stop() => animating?.Stop();

    public void Off()
    {
        Stop();
        top.Object.Active = bottom.Object.Active = false;
    }

    void Slide(float seconds, Action<float> show, Action? onEnd)
    {
        Stop();
        animating = StartRoutine(AnimationCoroutines.Over(Stage.Clock, seconds, show, onEnd, isRealTime: true));
    }

    void Show(float share)
    {
        top.Object.Active = bottom.Object.Active = true;
        // Share 1 is fully in, 0 just out of sight: a bar 100 high at 0.25 is shifted by 75, the
        // top one up and the bottom one down.
        top.Shift = new Vector2(0, top.Area.Size.Y * (1 - share));
        bottom.Shift = new Vector2(0, -bottom.Area.Size.Y * (1 - share));
    }
}
