/*
 * Swings the image's alpha between two bounds for a set number of flashes, then turns the image
 * off; a new call starts over.
 */
namespace Kestrum;

/// <summary>Flashes an image a few times to draw the eye.</summary>
[Needs<Image>]
public sealed class FlickHighlight : Component
{
    public float FlickTime = 0.4f;
    public int FlicksCount = 3;
    [Authored] Vector2 alphaMinMax = new(0, 1);

    Routine? flicking;

    public void Flick()
    {
        Object.Active = true;
        Image highlight = Object.Get<Image>()!;
        highlight.Enabled = true;
        flicking?.Stop();
        // With 3 flicks PingPong runs from 0 to 6 in 1.2 seconds: three peaks, ending at the lower
        // alpha.
        flicking = StartRoutine(AnimationCoroutines.Over(Stage.Clock, FlickTime * FlicksCount,
            share => MiscUtils.SetAlpha(highlight, float.Lerp(alphaMinMax.X, alphaMinMax.Y, PingPong.At(share * FlicksCount * 2))), () => highlight.Enabled = false));
    }
}
