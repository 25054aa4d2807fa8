/*
 * Sets both wings to mirrored angles each frame from one running time, which starts at an offset
 * taken from the bird's place.
 */
namespace Kestrum;

/// <summary>A bird's, on their shoulders: some strokes, then a while of gliding.</summary>
public sealed class Wings : Component, IEveryFrame
{
    const float Glide = 8, Stroke = 34, StrokesASecond = 2.6f, StrokingShare = 0.45f, PauseSeconds = 7;

    public Transform Left = null!;
    public Transform Right = null!;

    float seconds;

    protected override void OnStarted() => seconds = Transform.Position.X % PauseSeconds; // no two at once

    public void EveryFrame(float passed)
    {
        seconds += passed;
        float share = seconds / PauseSeconds % 1 / StrokingShare;
        // Strokes fill the first 3.15 of every 7 seconds, swelling from nothing and dying away
        // again, so the glide begins without a jerk.
        float effort = share < 1 ? MathF.Sin(share * MathF.PI) : 0;
        float lift = Glide + Stroke * effort * MathF.Sin(seconds * StrokesASecond * MathF.Tau);
        Left.LocalAngles = new Vector3(0, 0, -lift);
        Right.LocalAngles = new Vector3(0, 0, lift);
    }
}
