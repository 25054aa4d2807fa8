namespace Kestrum;

/// <summary>Where something met a car, in the space of the car, and how hard.</summary>
public struct SavedHit
{
    public SVector3 from, to;
    public float force;

    /// <summary>Names of things on the car that somebody has straightened since.</summary>
    public string[]? straightened;
}
