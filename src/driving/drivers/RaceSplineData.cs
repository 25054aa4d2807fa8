namespace Kestrum;

/// <summary>The line of a race from its start to its finish, on the asphalt. On a closed one the last point is the first again.</summary>
public sealed class RaceSplineData : Asset
{
    public Point[] points = [];

    /// <summary>Of one pass along the points, in metres.</summary>
    public float totalLength;

    /// <summary>Both follow from the race that is driven on it.</summary>
    [NotAuthored] public int lapsCount = 1;
    [NotAuthored] public float totalLengthWithLaps = 100;

    public bool IsClosed => points.Length > 2 && points[0].position == points[^1].position;

    [Authored]
    public struct Point
    {
        public Vector3 position;
        public Vector3 forward;
        public Vector3 right;

        /// <summary>How much of the way lies behind, 0 to 1.</summary>
        public float percent;

        /// <summary>Metres of road to both sides: as far as the middle of the line may be from a kerb or a parked car.</summary>
        public float leftRoom, rightRoom;
    }
}
