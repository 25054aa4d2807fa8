/*
 * Shows and hides an Image by fading its alpha, with one routine kept in a field that new fades
 * stop first. Hiding disables the Image and leaves the object active. The sprite can be stored and
 * put back apart from all this.
 */
namespace Kestrum;

/// <summary>A picture behind a whole screen. It can lend its place to another one and take it back.</summary>
public sealed class BackgroundImageUI : Component
{
    /// <summary>Hidden, and shown.</summary>
    [Authored] Vector2 alphaInOut = new(0, 1);
    [Authored] Image backgroundImage = null!;
    [Authored] float fadeTime = 0.3f;

    Routine? animating;
    Sprite? cachedSprite;

    public Sprite? CurrentSprite => backgroundImage.Sprite;

    public void CacheBackground() => cachedSprite = CurrentSprite;
    /// <summary>
    /// Before anything was cached this sets null.
    /// </summary>
    public void SetCached() => SetSprite(cachedSprite);
    public void SetSprite(Sprite? sprite) => backgroundImage.Sprite = sprite;

    public void Show()
    {
        Prepare();
        // A picture already shown would otherwise drop to the hidden alpha and fade in again.
        if (MathF.Abs(Alpha - alphaInOut.Y) > 1e-5f) Fade(alphaInOut, null);
    }

    public void ShowFullAlpha()
    {
        Prepare();
        // Goes on from the present alpha, so there is no jump.
        Fade(new Vector2(Alpha, 1), null);
    }

    public void Hide()
    {
        StopCor();
        // The pair is start and end, so it is swapped here: (0, 1) becomes 1 to 0.
        if (Object.ActiveInTree) Fade(new Vector2(alphaInOut.Y, alphaInOut.X), HideNow);
        else HideNow();
    }

    public void ShowNow()
    {
        StopCor();
        backgroundImage.Enabled = true;
        MiscUtils.SetAlpha(backgroundImage, 1);
    }

    public void HideNow() => backgroundImage.Enabled = false;
    public void StopCor() => animating?.Stop();

    float Alpha => backgroundImage.Color.A;

    void Prepare()
    {
        StopCor();
        Object.Active = true;
        backgroundImage.Enabled = true;
    }

    void Fade(Vector2 fromTo, Action? onEnd) => animating = StartRoutine(AnimationCoroutines.Fading(backgroundImage, fromTo, fadeTime, onEnd));
}
