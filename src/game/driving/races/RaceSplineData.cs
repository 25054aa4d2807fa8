namespace Kestrum;

/// <summary>The line of a race from its start to its finish, on the asphalt. On a closed one the last point is the first again.</summary>
public sealed class RaceSplineData : Asset
{
    public Point[] points = [];

    /// <summary>Of one pass along the points, in metres.</summary>
    public float totalLength;

    [Authored]
    public struct Point
    {
        public Vector3 position;
        public Vector3 forward;
        public Vector3 right;

        /// <summary>How much of the way lies behind, 0 to 1.</summary>
        public float percent;
    }
}
