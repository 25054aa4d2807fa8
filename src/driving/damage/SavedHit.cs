namespace Kestrum;

/// <summary>Where something met a car, in the space of the car, and how hard.</summary>
public struct SavedHit
{
    public SVector3 from, to;
    public float force;
}
