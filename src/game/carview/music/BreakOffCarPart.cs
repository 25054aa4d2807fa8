namespace Kestrum;

/// <summary>What loud music shakes off a car, or out of its frame. The radio counts the beats.</summary>
public sealed class BreakOffCarPart : Component
{
    /// <summary>How loud it must be for a beat to count.</summary>
    public float gainThreshold;
    public int maxBeats = 1;

    /// <summary>Seen from this object.</summary>
    public Vector3 pushForce = new(2, 0.5f, 0);
    public MainCarPart? carPart;

    /// <summary>A pane that bursts, while the part it belongs to stays.</summary>
    public GlassShatter? glass;

    [NotAuthored] public int beatsTaken;
    [NotAuthored] public bool isBroken;

    public void ResetState()
    {
        (beatsTaken, isBroken) = (0, false);
        glass?.SetFull();
    }
}
