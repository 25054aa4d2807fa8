namespace Kestrum;

/// <summary>
/// Tells how much of a car's side met an obstacle. Physics names up to four points, and of a flat wall often only those at one
/// corner, so that the same crash would do something else each time.
/// </summary>
static class Feeler
{
    const int Across = 7, Up = 3;
    const float FromInside = 0.3f, Near = 0.12f; // metres

    /// <summary>As the car sees it.</summary>
    public static Bounds Touched(Contact contact, SceneObject car, Transform space)
    {
        Vector3 first = space.PointToLocal(contact.Points[0]);
        var touched = new Bounds(first, first);
        foreach (Vector3 point in contact.Points) touched = With(touched, space.PointToLocal(point));
        if (contact.Own is not BoxCollider box) return touched;

        Transform own = box.Transform;
        Vector3 outwards = own.DirectionToLocal(-contact.Normal), half = box.Size / 2;
        bool isEnd = MathF.Abs(outwards.Z) > MathF.Abs(outwards.X);
        if (MathF.Abs(outwards.Y) > MathF.Max(MathF.Abs(outwards.X), MathF.Abs(outwards.Z))) return touched; // it lies on its roof, or on a kerb
        Vector3 way = isEnd ? Vector3.UnitZ * MathF.Sign(outwards.Z) : Vector3.UnitX * MathF.Sign(outwards.X), along = isEnd ? Vector3.UnitX : Vector3.UnitZ;
        var others = new HitFilter(LayerMask.All, WithTriggers: false, Except: car);
        for (int i = 0; i < Across; i++)
            for (int j = 0; j < Up; j++)
            {
                Vector3 place = half * (way + along * Between(i, Across) + Vector3.UnitY * Between(j, Up)), inside = own.PointToWorld(place - way * FromInside);
                if (box.Stage.Physics.Ray(inside, own.DirectionToWorld(way), FromInside + Near, others, out _)) touched = With(touched, space.PointToLocal(own.PointToWorld(place)));
            }
        return touched;
    }

    /// <summary>From -1 to 1, a little within the edges.</summary>
    static float Between(int index, int count) => (index * 2f / (count - 1) - 1) * 0.95f;

    static Bounds With(in Bounds bounds, Vector3 point) => bounds.With(new Bounds(point, point));
}
