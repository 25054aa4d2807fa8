namespace Kestrum;

/// <summary>Where a race ends.</summary>
public sealed class RacePathView : Component
{
    public Transform finishPoint = null!;

    /// <summary>A gate to be put there; some places have their own.</summary>
    public Template? finishGate;
}
