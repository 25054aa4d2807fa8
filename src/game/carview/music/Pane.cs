/*
 * Flattens the triangles of one material slot into a plane and breaks their outline into random
 * shards. The constructor finds the plane, its center and two axes in it, and keeps the convex
 * hull of the corners as a 2D outline. Cut scatters seeds over that outline, NearerTo trims a
 * piece down to what lies nearest to each seed, and Make turns it into a thin two-sided mesh. The
 * outline is not changed by this, so Cut can run again and gives other pieces.
 */
namespace Kestrum;

/// <summary>The glass of a mesh, laid flat, so that it can be cut into pieces.</summary>
sealed class Pane
{
    const float HalfThickness = 0.002f;

    readonly MeshSlot glass;
    readonly List<Vector2> outline;
    readonly Vector3 right, up;

    public Pane(Mesh mesh, string slot)
    {
        glass = mesh.Slots.First(one => one.Name == slot);
        var corners = new List<Vector3>();
        Vector3 facing = default;
        foreach (MeshPart part in mesh.Parts.Where(part => mesh.Slots[part.Slot] == glass))
            for (int i = part.First; i < part.First + part.Count; i += 3)
            {
                (Vector3 a, Vector3 b, Vector3 c) = (At(i), At(i + 1), At(i + 2));
                // The cross product is twice as long as the triangle is large, so big triangles
                // weigh more in the facing.
                Vector3 way = Vector3.Cross(b - a, c - a);
                // Both sides of the glass count for the same one.
                facing += Vector3.Dot(way, facing) < 0 ? -way : way;
                corners.AddRange([a, b, c]);
            }
        Facing = Vector3.Normalize(facing);
        Center = corners.Aggregate(Vector3.Zero, (sum, corner) => sum + corner) / corners.Count;
        // Crossing with Y comes close to zero when the glass lies flat, so Z takes its place
        // there.
        right = Vector3.Normalize(Vector3.Cross(MathF.Abs(Facing.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, Facing));
        up = Vector3.Cross(Facing, right);
        outline = Hull([.. corners.Select(corner => new Vector2(Vector3.Dot(corner - Center, right), Vector3.Dot(corner - Center, up)))]);

        Vector3 At(int i) => mesh.Vertices[mesh.Triangles[i]].Position;
    }

    public Vector3 Center { get; }

    /// <summary>To one of its sides.</summary>
    public Vector3 Facing { get; }

    /// <summary>Each around its own middle, with the place of that. Around where it was hit they are smaller.</summary>
    public IEnumerable<(Vector3 Place, Mesh Shape)> Cut(int count)
    {
        (Vector2 min, Vector2 max) = (outline.Aggregate(Vector2.Min), outline.Aggregate(Vector2.Max));
        Vector2 hit = Vector2.Lerp(min, max, 0.35f + 0.3f * Random.Shared.NextSingle());
        var seeds = new Vector2[count];
        // Odd seeds move halfway to the hit: with the hit at 0.5, one drawn at 0.1 lands at 0.3.
        // Where seeds crowd, pieces get smaller.
        for (int i = 0; i < count; i++)
            seeds[i] = Vector2.Lerp(new Vector2(min.X + (max.X - min.X) * Random.Shared.NextSingle(), min.Y + (max.Y - min.Y) * Random.Shared.NextSingle()), hit, i % 2 * 0.5f);
        foreach (Vector2 seed in seeds)
        {
            // NearerTo fills a new list, so the outline stays whole for the next seed.
            List<Vector2> piece = outline;
            foreach (Vector2 other in seeds)
                if (other != seed)
                    piece = NearerTo(seed, other, piece);
            if (piece.Count > 2) yield return Make(piece);
        }
    }

    /// <summary>What is nearer to one point than to the other.</summary>
    static List<Vector2> NearerTo(Vector2 seed, Vector2 other, List<Vector2> piece)
    {
        (Vector2 middle, Vector2 way) = ((seed + other) / 2, other - seed);
        var left = new List<Vector2>(piece.Count + 1);
        for (int i = 0; i < piece.Count; i++)
        {
            (Vector2 from, Vector2 to) = (piece[i], piece[(i + 1) % piece.Count]);
            // Negative on the seed's side of the dividing line, positive beyond it.
            float a = Vector2.Dot(from - middle, way), b = Vector2.Dot(to - middle, way);
            if (a <= 0) left.Add(from);
            // An edge that crosses the line gets a corner there: with a = -1 and b = 3 that is at
            // -1 / -4, a quarter of the way.
            if (a < 0 != b < 0 && a != b) left.Add(Vector2.Lerp(from, to, a / (a - b)));
        }
        return left;
    }

    (Vector3, Mesh) Make(List<Vector2> piece)
    {
        Vector2 middle = piece.Aggregate(Vector2.Zero, (sum, corner) => sum + corner) / piece.Count;
        var vertices = new List<MeshVertex>();
        var triangles = new List<int>();
        foreach (int side in (int[])[1, -1])
        {
            int first = vertices.Count;
            foreach (Vector2 corner in piece)
                vertices.Add(new MeshVertex(right * (corner.X - middle.X) + up * (corner.Y - middle.Y) + Facing * (side * HalfThickness), Facing * side));
            // A fan from the first corner fills the piece, since hull and cuts keep it convex. The
            // back runs the other way round, to face away from the front.
            for (int i = 1; i < piece.Count - 1; i++) triangles.AddRange(side > 0 ? [first, first + i, first + i + 1] : [first, first + i + 1, first + i]);
        }
        return (Center + right * middle.X + up * middle.Y, new Mesh([.. vertices], [.. triangles], [new MeshPart(0, 0, triangles.Count)], [glass]));
    }

    /// <summary>The tightest line round all points.</summary>
    static List<Vector2> Hull(Vector2[] points)
    {
        Array.Sort(points, static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        List<Vector2> hull = Half(points);
        Array.Reverse(points);
        hull.AddRange(Half(points));
        return hull;

        // Going left to right this yields the lower edge, going back the upper one: the last
        // corner is dropped as long as the next point makes no left turn there.
        static List<Vector2> Half(Vector2[] points)
        {
            var half = new List<Vector2>();
            foreach (Vector2 point in points)
            {
                while (half.Count > 1 && Cross(half[^1] - half[^2], point - half[^1]) <= 1e-7f) half.RemoveAt(half.Count - 1);
                half.Add(point);
            }
            // The other half begins with this point.
            half.RemoveAt(half.Count - 1);
            return half;
        }

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }
}
