/*
 * Two images share one value: a change sets the front at once and slides the back after it on real
 * time, while a separate routine flashes the front's colour.
 */
namespace Kestrum;

/// <summary>A bar that shows a loss: the front jumps to the new value, and what was lost follows slowly.</summary>
public sealed class HealthDisplayBar : Component
{
    [Authored] Image fillImage = null!;
    [Authored] Image fillImageBack = null!;
    [Authored] float defaultTime = 0.8f;
    [Authored] float flickTime = 0.12f;
    [Authored] Color flickColor = Color.White;

    Routine? filling, flicking;

    public void Show() => Object.Active = true;
    public void Hide() => Object.Active = false;

    public void SetHealth(float val)
    {
        StopUpdate();
        fillImage.Fill = fillImageBack.Fill = val;
    }

    public void UpdateHealth(float val)
    {
        StopUpdate();
        fillImage.Fill = val;
        // Taken from where the back stands now, so a second hit during the slide goes on from
        // there without a jump.
        float before = fillImageBack.Fill;
        filling = StartRoutine(AnimationCoroutines.Over(Stage.Clock, defaultTime, share => fillImageBack.Fill = float.Lerp(before, val, Ease.InOutSine.At(share)), isRealTime: true));
    }

    public void StopUpdate() => filling?.Stop();

    public void Flick()
    {
        // A second flash during the first would take the flash colour for the main one and leave
        // the bar in it.
        if (flicking is not { IsRunning: true }) flicking = StartRoutine(Flicking());
    }

    IEnumerator<Wait> Flicking()
    {
        Color main = fillImage.Color;
        fillImage.Color = flickColor;
        yield return Wait.Seconds(flickTime);
        fillImage.Color = main;
    }
}
