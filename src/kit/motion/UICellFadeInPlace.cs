/*
 * Turns one number, how far the cell is present, into both place and opacity: 1 is in place and
 * opaque, 0 is away and unseen. Fades change it over real time, the Set methods at once, and both
 * stop a running fade first.
 */
namespace Kestrum;

/// <summary>Fades in while it slides into its place, and out while it slides away.</summary>
[Needs<CanvasGroup>]
public sealed class UICellFadeInPlace : CanvasComponent
{
    /// <summary>From its place to where it comes from.</summary>
    [Authored] Vector2 away = new(-64, 0);
    [Authored] float inTime = 0.24f;
    [Authored] float outTime = 0.12f;

    Vector2? centerPosition;
    Routine? animating;

    public void StopAnimations() => animating?.Stop();
    public void SetInPlace() => PutNow(1);
    public void SetOutOfPlace() => PutNow(0);
    public void FadeIn() => Run(inTime, share => Ease.OutCubic.At(share));
    public void FadeOut() => Run(outTime, share => 1 - share);

    void Run(float seconds, Func<float, float> present)
    {
        StopAnimations();
        animating = StartRoutine(AnimationCoroutines.Over(Stage.Clock, seconds, share => Put(present(share)), isRealTime: true));
    }

    void PutNow(float present)
    {
        StopAnimations();
        Put(present);
    }

    void Put(float present)
    {
        // Remembered at the first call only, so the cell must then stand in its proper place.
        centerPosition ??= Rect.Place;
        // With away (-64, 0) and present 0.25, the cell stands 48 to the left.
        Rect.Place = centerPosition.Value + away * (1 - present);
        Object.Get<CanvasGroup>()!.Alpha = present;
    }
}
