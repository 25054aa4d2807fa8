namespace Kestrum;

/// <summary>
/// Where a demo can walk at this moment: round everything that lies about; when that did not work, through narrower gaps; then
/// it pushes things aside, and at last it looks farther off for a gate.
/// </summary>
sealed class DemoFloor : IDisposable
{
    const float Margin = 6, BelowOpenDoors = 3.6f, RoomCell = 0.15f, StreetCell = 0.5f, LongestRoomWay = 40, LongestFineWay = 60, ReachOfFloor = 0.6f, ReachOfStairs = 1.4f, Shoulders = 0.31f, DrawnIn = 0.26f;
    const float NearestStand = 0.45f, FarthestStand = 2.1f, Hills = 0.3f, RoundHills = 30, SameGround = 1, Table = 3, HighestShelf = 1.6f, ThickestBoard = 0.05f;

    readonly SceneObject carrier = new("walked floor");
    readonly WalkMap map;
    readonly List<Vector3> corners = [];

    /// <summary>Where he will stand; he may have to climb there.</summary>
    readonly float level, reach;

    public DemoFloor(Vector3 from, Vector3 to, int tries, bool climbs = false)
    {
        Vector3 span = Vector3.Abs(to - from);
        bool isOutside = climbs || span.Length() >= LongestRoomWay || IsOnOtherGround(from, to);
        climbs |= isOutside;
        float up = climbs ? Below(to) - from.Y : 0, hills = isOutside ? span.Length() * Hills : 0, margin = isOutside ? RoundHills : MathF.Min(Margin * (1 + tries / 3), RoundHills);
        (level, reach) = (from.Y + up, climbs ? ReachOfStairs : ReachOfFloor);
        carrier.Transform.Position = ((from + to) / 2) with { Y = from.Y + 1 + up / 2 };
        map = carrier.Add(new WalkMap
        {
            Size = new Vector3(span.X + 2 * margin, BelowOpenDoors + MathF.Abs(up) + hills, span.Z + 2 * margin), CellSize = span.Length() < LongestFineWay ? RoomCell : StreetCell, Radius = tries % 3 == 0 ? Shoulders : DrawnIn, AvoidsLooseThings = tries % 3 < 2,
        });
        Stage.Current.Scenes.Active.Add(carrier);
    }

    public bool FindPath(Vector3 from, Vector3 to, List<Vector3> path)
    {
        if (map.FindPath(from, to, path) == PathStatus.Complete) return true;
        // He may stand in a gap that is too narrow for the map: somewhere beside him it goes on.
        for (int i = 0; i < 16; i++)
        {
            Vector3 beside = from + Around(i * 45, i < 8 ? 0.35f : 0.7f);
            if (!map.FindNearest(beside, RoomCell, out Vector3 start) || map.FindPath(start, to, path) != PathStatus.Complete) continue;
            path.Insert(0, from);
            return true;
        }
        return false;
    }

    /// <summary>The place itself, or what is free right beside it.</summary>
    public bool FindStandAt(Vector3 place, Vector3 from, out Vector3 stand) =>
        map.FindNearest(place with { Y = level }, reach, out stand) && FindPath(from, stand, corners);

    /// <summary>The nearest place from which a hand could reach it.</summary>
    public bool FindStandNear(Vector3 thing, Vector3 from, out Vector3 stand)
    {
        foreach (Vector3 one in StandsAround(thing, from))
        {
            stand = one;
            return true;
        }
        stand = default;
        return false;
    }

    /// <summary>All places around it that can be reached, the shortest way first.</summary>
    public IEnumerable<Vector3> StandsAround(Vector3 thing, Vector3 from)
    {
        var places = new List<Vector3>();
        for (float distance = NearestStand; distance <= FarthestStand; distance += 0.33f)
            for (int angle = 0; angle < 360; angle += 20)
            {
                Vector3 wanted = thing + Around(angle, distance);
                if (map.FindNearest(wanted with { Y = level }, reach, out Vector3 found)) places.Add(found);
            }
        return places.Distinct().OrderBy(place => Vector3.DistanceSquared(place, from)).Where(place => FindPath(from, place, corners));
    }

    public void Dispose() => carrier.DestroyNow();

    /// <summary>What hangs on a ship's side is taken from the ground.</summary>
    static float Below(Vector3 thing) => HasGround(thing + SameGround / 4 * Vector3.UnitY, out float height) ? height : thing.Y;

    static bool IsOnOtherGround(Vector3 from, Vector3 thing) => HasGround(thing + SameGround / 4 * Vector3.UnitY, out float height) && MathF.Abs(height - from.Y) > SameGround && !IsOnShelf(from, thing with { Y = height });

    /// <summary>Boards carry things as the ground does, but nobody climbs onto them.</summary>
    static bool IsOnShelf(Vector3 from, Vector3 board) => board.Y - from.Y < HighestShelf && HasGround(board - ThickestBoard * Vector3.UnitY, out float below) && below < board.Y && below > from.Y - SameGround;

    static bool HasGround(Vector3 place, out float height)
    {
        bool isThere = Stage.Current.Physics.Ray(place, -Vector3.UnitY, Table, new HitFilter(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false), out Hit hit);
        height = hit.Point.Y;
        return isThere;
    }

    static Vector3 Around(float degrees, float distance) => new Vector3(MathF.Sin(degrees * MathF.PI / 180), 0, MathF.Cos(degrees * MathF.PI / 180)) * distance;
}
