namespace Kestrum;

/// <summary>Where on a line a place is, seen from the point of the line that lies just ahead of it.</summary>
public struct SplineProjection
{
    public int wpIndex;
    public Vector3 position, forward, right;
    public Vector3 vecToPoint;

    /// <summary>Of one lap.</summary>
    public float percent;
}
