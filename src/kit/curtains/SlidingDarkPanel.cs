/*
 * Moves the panel's anchors between the right and left edges of its parent in one routine, which a
 * new slide stops and replaces.
 */
namespace Kestrum;

/// <summary>Darkens the screen from right to left, and lights it up again the same way.</summary>
public sealed class SlidingDarkPanel : CanvasComponent
{
    [Authored] float time = 0.5f;

    Routine? moving;

    [NotAuthored] public bool IsClosed { get; private set; }
    public bool IsMoving => moving is { IsRunning: true };

    public void Show() => Object.Active = true;
    public void Hide() => Object.Active = false;
    public void Stop() => moving?.Stop();

    /// <summary>
    /// The left edge runs from 1 to 0 while the right stays at 1.
    /// </summary>
    public void SlideCloseRL(Action? onEnd) => Slide(share => Cover(1 - share, 1), () =>
    {
        IsClosed = true;
        onEnd?.Invoke();
    });

    public void SlideOpenRL(Action? onEnd) => Slide(share => Cover(0, 1 - share), () =>
    {
        // Called before the panel hides, so the callback still finds the screen dark and IsClosed
        // true.
        onEnd?.Invoke();
        IsClosed = false;
        Hide();
    });

    void Slide(Action<float> show, Action onEnd)
    {
        Stop();
        Show();
        moving = StartRoutine(AnimationCoroutines.Over(Stage.Clock, time, share => show(Ease.InOutSine.At(share)), onEnd));
    }

    void Cover(float from, float to) => (Rect.AnchorMin, Rect.AnchorMax) = (new Vector2(from, 0), new Vector2(to, 1));
}
