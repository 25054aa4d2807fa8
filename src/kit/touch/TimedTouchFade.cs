namespace Kestrum;

/// <summary>Lets a menu get out of the way while the player turns the camera for a while.</summary>
[Needs<CanvasGroup>]
public sealed class TimedTouchFade : Component, IEveryFrame
{
    enum Fade { Shown, Out, Hidden, In }

    [Authored] float fadeDuration = 1;

    /// <summary>So long the player drags before it fades; several drags count together.</summary>
    [Authored] float fadeDelay = 3;

    /// <summary>On another screen it is named by who shows this one.</summary>
    public InputUI? inputUI;

    Fade fade;
    float dragged, elapsed;

    public void On() => Enabled = true;
    public void Off() => Enabled = false;

    protected override void OnEnabled() => Reset();
    protected override void OnDisabled() => Reset();

    void IEveryFrame.EveryFrame(float seconds)
    {
        bool isHeld = inputUI?.IsDown() == true;
        if (isHeld && fade is (Fade.Shown or Fade.In)) dragged += seconds;
        if (isHeld && fade == Fade.Shown && dragged >= fadeDelay) Begin(Fade.Out);
        // Coming back begins where it has got to.
        if (!isHeld && fade is (Fade.Out or Fade.Hidden)) Begin(Fade.In, Group.Alpha * fadeDuration);

        if (fade is Fade.Shown or Fade.Hidden) return;
        elapsed += seconds;
        float share = Math.Clamp(elapsed / fadeDuration, 0, 1);
        Group.Alpha = fade == Fade.In ? share : 1 - share;
        if (share >= 1) fade = fade == Fade.In ? Fade.Shown : Fade.Hidden;
    }

    CanvasGroup Group => Object.Get<CanvasGroup>()!;

    void Begin(Fade next, float from = 0) => (fade, elapsed, dragged) = (next, from, 0);

    void Reset()
    {
        (fade, elapsed, dragged) = (Fade.Shown, 0, 0);
        Group.Alpha = 1;
    }
}
