namespace Kestrum;

/// <summary>Turns without end, about its own axes.</summary>
public sealed class Spinner : Component, IEveryFrame
{
    /// <summary>Degrees a second about each axis.</summary>
    [MainField] public Vector3 speed;

    /// <summary>Turns also while the game stands still, as a sign that something is loading.</summary>
    public bool unscaledTime;

    void IEveryFrame.EveryFrame(float seconds) =>
        Transform.LocalRotation *= Angles.ToRotation(speed * (unscaledTime ? Stage.Clock.RealFrameSeconds : seconds));
}
