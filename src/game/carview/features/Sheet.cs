/*
 * Builds thin shells that follow the surface of another mesh, and plain boxes, and hangs such
 * pieces onto a car in its paint. Cut picks triangles, trims them with Clip, lays them out twice
 * at different heights and closes the gap along the rim. Make gives a mesh a single slot, and Hang
 * relies on it when it hands the piece to a painter.
 */
namespace Kestrum;

/// <summary>A thin piece in the shape of a surface: lids and wings that move are cut from what they lie on.</summary>
static class Sheet
{
    readonly record struct Corner(Vector3 Place, Vector3 Normal)
    {
        public Corner(in MeshVertex from) : this(from.Position, from.Normal) { }
        /// <summary>
        /// Rounds to a tenth of a millimeter: 0.12341 and 0.12344 both become 0.1234, so triangles
        /// that share no vertices still find their common edge.
        /// </summary>
        public Vector3 Rounded => new(MathF.Round(Place.X, 4), MathF.Round(Place.Y, 4), MathF.Round(Place.Z, 4));
    }

    /// <summary>
    /// Along those triangles of a mesh that are chosen by their material and the way they face, as far as they lie on the
    /// inner side of all planes; so far above it, and so thick, in meters.
    /// </summary>
    public static Mesh? Cut(Mesh mesh, Func<MeshSlot, Vector3, bool> isChosen, float above, float thick, MeshSlot paint, params Plane[] within)
    {
        var vertices = new List<MeshVertex>();
        var triangles = new List<int>();
        var edges = new Dictionary<(Vector3, Vector3), (Corner From, Corner To)>();
        foreach (MeshPart part in mesh.Parts)
            for (int i = part.First; i < part.First + part.Count; i += 3)
            {
                List<Corner> piece = [new(mesh.Vertices[mesh.Triangles[i]]), new(mesh.Vertices[mesh.Triangles[i + 1]]), new(mesh.Vertices[mesh.Triangles[i + 2]])];
                if (!isChosen(mesh.Slots[part.Slot], Vector3.Normalize(piece[0].Normal + piece[1].Normal + piece[2].Normal))) continue;
                foreach (Plane plane in within) piece = Clip(piece, plane);
                // Clipping can leave more than three corners, so the piece becomes a fan around
                // its first one; an emptied piece adds nothing.
                for (int k = 1; k < piece.Count - 1; k++)
                {
                    Add(above, 1, piece[0], piece[k], piece[k + 1]);
                    // The underside swaps two corners and turns the normals. With 0.005 above and
                    // 0.004 thick, the top lies 5 mm over the surface and this side 1 mm.
                    Add(above - thick, -1, piece[0], piece[k + 1], piece[k]);
                }
                for (int k = 0; k < piece.Count; k++)
                {
                    (Corner from, Corner to) = (piece[k], piece[(k + 1) % piece.Count]);
                    // Neighbours run along their common edge in opposite directions, so the second
                    // one finds the reverse of its own and strikes it out.
                    if (!edges.Remove((to.Rounded, from.Rounded))) edges[(from.Rounded, to.Rounded)] = (from, to);
                }
            }
        if (triangles.Count == 0) return null;
        // What is left over has a neighbour on one side only: that is the rim.
        foreach ((Corner from, Corner to) in edges.Values)
        {
            // An edge without length has a cross product of zero, which cannot be normalized; the
            // tiny vector prevents that. Clip makes such an edge when a corner lies exactly on a
            // plane and is added twice.
            Vector3 outward = Vector3.Normalize(Vector3.Cross(to.Place - from.Place, from.Normal) + new Vector3(1e-9f));
            int first = vertices.Count;
            foreach ((Corner at, float height) in ((Corner, float)[])[(from, above), (to, above), (to, above - thick), (from, above - thick)]) vertices.Add(new MeshVertex(at.Place + at.Normal * height, outward));
            triangles.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }
        return Make(vertices, triangles, paint);

        void Add(float height, float side, params Corner[] corners)
        {
            foreach (Corner corner in corners)
            {
                triangles.Add(vertices.Count);
                vertices.Add(new MeshVertex(corner.Place + corner.Normal * height, corner.Normal * side));
            }
        }
    }

    /// <summary>What carries such a piece.</summary>
    public static Mesh Box(Vector3 size, MeshSlot paint)
    {
        var vertices = new List<MeshVertex>();
        var triangles = new List<int>();
        foreach (Vector3 facing in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            Vector3 right = facing.Y != 0 ? Vector3.UnitX : Vector3.Cross(Vector3.UnitY, facing), up = Vector3.Cross(facing, right);
            int first = vertices.Count;
            // The sides share no vertices, which keeps their normals flat. A size of (2, 4, 6)
            // puts corners 1, 2 and 3 from the middle.
            foreach ((int x, int y) in ((int, int)[])[(-1, -1), (-1, 1), (1, 1), (1, -1)]) vertices.Add(new MeshVertex((facing + right * x + up * y) * size / 2, facing));
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return Make(vertices, triangles, paint);
    }

    /// <summary>Painted like the car, wherever a part of it is.</summary>
    public static SceneObject Hang(SceneObject on, string name, Mesh mesh, MeshPainter like)
    {
        SceneObject made = on.AddChild(name);
        like.data.Add(new MeshPainter.Data { renderer = made.Add(new MeshView { Mesh = mesh }), slots = [mesh.Slots[0].Name] });
        // Brings the factory color to the new piece, but also drops a color chosen earlier from
        // the painter's other slots, so hang pieces before applying one.
        like.RevertColorOverrides();
        return made;
    }

    static Mesh Make(List<MeshVertex> vertices, List<int> triangles, MeshSlot paint) => new([.. vertices], [.. triangles], [new MeshPart(0, 0, triangles.Count)], [paint]);

    /// <summary>
    /// Keeps corners on the plane or on its positive side, and adds one where an edge crosses it:
    /// distances 3 and -1 put it 3/4 of the way along. The corners stay in order, as the fan and
    /// the rim need.
    /// </summary>
    static List<Corner> Clip(List<Corner> piece, Plane plane)
    {
        var left = new List<Corner>(piece.Count + 1);
        for (int i = 0; i < piece.Count; i++)
        {
            (Corner from, Corner to) = (piece[i], piece[(i + 1) % piece.Count]);
            float a = Plane.DotCoordinate(plane, from.Place), b = Plane.DotCoordinate(plane, to.Place);
            if (a >= 0) left.Add(from);
            if (a < 0 != b < 0) left.Add(new Corner(Vector3.Lerp(from.Place, to.Place, a / (a - b)), Vector3.Normalize(Vector3.Lerp(from.Normal, to.Normal, a / (a - b)))));
        }
        return left;
    }
}
