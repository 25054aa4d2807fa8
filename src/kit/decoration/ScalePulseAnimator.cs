/*
 * Loops a two-part scale sequence that starts whenever the component is enabled, if autoStart is
 * set, and is killed when it is disabled.
 */
namespace Kestrum;

/// <summary>Swells and shrinks without end.</summary>
public sealed class ScalePulseAnimator : Component
{
    /// <summary>The share by which it grows and shrinks.</summary>
    [Authored] float magnitude = 0.1f;
    [Authored] float time = 0.5f;
    [Authored] bool autoStart = true;

    Sequence? sequence;

    public void Begin()
    {
        Stop();
        Vector3 small = new(1 - magnitude), large = new(1 + magnitude);
        // Each round ends at the small size, so starting there makes the loop seamless: 0.9 to 1.1
        // and back in one second by default.
        Transform.LocalScale = small;
        sequence = Stage.Tweens.Sequence(Object);
        sequence.Append(Transform.ScaleTo(large, time).With(Ease.Linear)).Append(Transform.ScaleTo(small, time).With(Ease.Linear)).LoopForever();
    }

    public void Stop() => sequence?.Kill();

    public void ResetScale()
    {
        Stop();
        Transform.LocalScale = Vector3.One;
    }

    protected override void OnEnabled()
    {
        if (autoStart) Begin();
    }

    protected override void OnDisabled() => Stop();
}
