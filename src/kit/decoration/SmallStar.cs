/*
 * Turns the star about Z each frame while its scale swings between two sizes of opposite sign.
 */
namespace Kestrum;

/// <summary>A star that twinkles: it shrinks through nothing and grows back mirrored.</summary>
public sealed class SmallStar : Component, IEveryFrame
{
    [Authored] float startSize = 1;
    [Authored] float endSize = -1;
    [Authored] float rotationSpeed = 60;
    [Authored] float scaleTime = 0.6f;

    float elapsed;

    void IEveryFrame.EveryFrame(float seconds)
    {
        elapsed += seconds;
        Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, rotationSpeed * seconds * (MathF.PI / 180));
        // Starts at endSize: by default -1 at 0 seconds, nothing at 0.6, 1 at 1.2.
        Transform.LocalScale = new Vector3(float.Lerp(endSize, startSize, PingPong.At(elapsed / (2 * scaleTime))));
    }
}
