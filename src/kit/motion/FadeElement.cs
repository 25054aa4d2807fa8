/*
 * Drives the opacity of its CanvasGroup with one tween, set up in Fade. Each fade starts from its
 * fixed end, 0 or 1, and not from the present opacity.
 */
namespace Kestrum;

/// <summary>Fades everything below it in or out.</summary>
[Needs<CanvasGroup>]
public sealed class FadeElement : Component
{
    public float delay, durationIn, durationOut;
    public Ease ease = Ease.OutQuad;

    CanvasGroup? canvasGroup;
    Tween? tween;

    CanvasGroup Group => canvasGroup ??= Object.Get<CanvasGroup>()!;

    public void FadeIn()
    {
        On();
        Fade(0, 1, durationIn, null);
    }

    public void FadeOut() => FadeOut(null);
    public void FadeOut(Action? onEnd) => Fade(1, 0, durationOut, onEnd);
    public void FadeOutAndHide() => FadeOut(Off);

    public void SetIn() => Group.Alpha = 1;
    public void SetOut() => Group.Alpha = 0;
    public void On() => Object.Active = true;
    public void Off() => Object.Active = false;

    void Fade(float from, float to, float seconds, Action? onEnd)
    {
        tween?.Kill();
        // Set at once, not when the delay is over: with a delay of 0.5, a piece fading in waits
        // those 0.5 seconds unseen.
        Group.Alpha = from;
        tween = Group.FadeTo(to, seconds).After(delay).With(ease);
        if (onEnd != null) tween.OnEnd(onEnd);
    }
}
