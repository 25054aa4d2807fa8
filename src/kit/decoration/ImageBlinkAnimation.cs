namespace Kestrum;

/// <summary>Blinks, faster and faster, when something new is there.</summary>
[Needs<Image>]
public sealed class ImageBlinkAnimation : Component
{
    /// <summary>At rest, and at the peak.</summary>
    [Authored] Vector2 alphaStartEnd = new(0, 1);

    /// <summary>To rise, and to fall.</summary>
    [Authored] Vector2 time = new(0.15f, 0.25f);
    [Authored] int blinksCount = 3;

    Routine? blinking;

    public void Blink()
    {
        Object.Active = true;
        Image image = Object.Get<Image>()!;
        image.Enabled = true;
        blinking?.Stop();
        blinking = StartRoutine(AnimationCoroutines.BlinkImage(image, alphaStartEnd, time, blinksCount));
    }

    public void Off() => Object.Get<Image>()!.Enabled = false;
}
