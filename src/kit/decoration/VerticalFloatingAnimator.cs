namespace Kestrum;

/// <summary>Floats gently up and down; several of them each at their own moment.</summary>
public sealed class VerticalFloatingAnimator : Component, IEveryFrame
{
    /// <summary>The height over one round, as a share of the magnitude.</summary>
    public Curve curve = Curve.Through((0, 0), (0.5f, 1), (1, 0));
    public float magnitude = 0.1f, halfPeriod = 2, pivotY;
    public bool unscaledTime;

    float elapsed;

    protected override void OnStarted() => elapsed = Random.Shared.NextSingle() * halfPeriod;

    void IEveryFrame.EveryFrame(float seconds)
    {
        Transform.LocalPosition = Transform.LocalPosition with { Y = pivotY + magnitude * curve.Evaluate(elapsed / halfPeriod) };
        elapsed = (elapsed + (unscaledTime ? Stage.Clock.RealFrameSeconds : seconds)) % halfPeriod;
    }
}
