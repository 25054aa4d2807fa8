/*
 * Each frame adds a turn about Z and sets the alpha from the time since Begin, which switches the
 * component on.
 */
namespace Kestrum;

/// <summary>A glow behind a reward that turns and breathes.</summary>
[Needs<Image>]
public sealed class Shining : Component, IEveryFrame
{
    [Authored] float rotationSpeed = 30;
    [Authored] float alphaHalfPeriod = 1;
    [Authored] float alphaMin = 0.4f;
    [Authored] float alphaMax = 1;

    float elapsed;

    public void Begin() => (elapsed, Enabled) = (0, true);
    public void Stop() => Enabled = false;

    void IEveryFrame.EveryFrame(float seconds)
    {
        elapsed += seconds;
        Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, rotationSpeed * seconds * (MathF.PI / 180));
        // With a half period of 1 it is faintest at 0 seconds, brightest at 1 and faintest again
        // at 2.
        MiscUtils.SetAlpha(Object.Get<Image>()!, float.Lerp(alphaMin, alphaMax, PingPong.At(elapsed / alphaHalfPeriod)));
    }
}
