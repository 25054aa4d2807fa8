using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Kestrum.Platform;

/// <summary>
/// Takes corners away from a mesh where that changes its shape least. What remains are corners it had before, with all
/// they carry: so pictures, light and joints stay right.
/// </summary>
sealed class Simplifier
{
    const int MostPasses = 24;
    const float BorderWeight = 8, JointWeight = 1.5f;

    // Varnish mirrors every dent, so it may stray twelve times less.
    const float VarnishCare = 12 * 12;

    // Eyes and mouth are small, yet everybody looks at them. By brows, moustache and glasses round them one knows somebody.
    const float FaceCare = 8 * 8;
    const float LargestFeature = 0.08f, LargestOnFace = 0.045f, BelowEyes = 0.03f, AboveEyes = 0.01f; // of the mesh's size

    // Where a body may stray so far, in metres, rims of glasses are thinner than a pixel, and would be dots. They fill so much of their box at most.
    const float Rimless = 0.02f, FullestRim = 0.135f;

    // So many errors long and with so much of its surface left, a piece is a splinter.
    const float Splinter = 12, SplinterOfBody = 2, LeastLeft = 0.7f;

    // While letters are at least so many errors long one reads them, and torn ones would look broken.
    const float LeastLetter = 8, LeastOfLetter = 0.85f;

    // A car's name in small metal letters also stands on the paint below them, so they go before they are dots.
    const float LeastOfName = 17, LeastMetal = 0.4f;

    // Whatever is flat may be a letter: on varnish of a car's name, elsewhere of a sign. Badges may be thicker.
    const float Thickest = 0.25f, LargestOfName = 0.16f, LargestOfSign = 1.3f, LargestBadge = 0.05f; // metres

    // Trim on a car that is not even so many errors wide is thinner than a pixel: it would be a dotted line.
    const float LeastWidth = 2;

    readonly MeshVertex[] vertices;
    readonly int[] placeOf;             // equal for corners at the same place
    readonly List<int>[] cornersAt;
    readonly Vector3[] places;
    readonly Flatness[] flatness, edges;
    readonly int[] corners, slots;      // three for each triangle, and what it wears; the first corner of a lost one is -1
    readonly float[] care;              // for each triangle
    readonly int[]? leaders;            // the joint that each corner mostly follows
    readonly int[] wholeOf;             // for each triangle, the piece to which it belonged before anything was taken away
    readonly float[] wholeAreas, wholeLengths;
    readonly bool[] areLetters;         // for each whole piece
    readonly bool[] areMetal;           // for each slot
    readonly bool isCar;

    Simplifier(Mesh mesh)
    {
        vertices = mesh.Vertices.ToArray();
        corners = mesh.Triangles.ToArray();
        slots = new int[corners.Length / 3];
        foreach (MeshPart part in mesh.Parts) slots.AsSpan(part.First / 3, part.Count / 3).Fill(part.Slot);

        care = [.. slots.Select(slot => slot < mesh.Slots.Count && mesh.Slots[slot].Material.ClearCoat > 0 ? VarnishCare : 1)];
        if (mesh.Skin is { } skin) leaders = [.. skin.Pulls.Select(pull => pull.Leader)];

        placeOf = new int[vertices.Length];
        Dictionary<(Vector3 Position, int Leader), int> known = [];
        for (int i = 0; i < vertices.Length; i++)
        {
            ref int place = ref CollectionsMarshal.GetValueRefOrAddDefault(known, (vertices[i].Position, leaders?[i] ?? 0), out bool exists);
            placeOf[i] = exists ? place : place = known.Count - 1;
        }
        places = [.. known.OrderBy(pair => pair.Value).Select(pair => pair.Key.Position)];
        cornersAt = [.. places.Select(_ => new List<int>(2))];
        for (int i = 0; i < vertices.Length; i++) cornersAt[placeOf[i]].Add(i);
        for (int i = 0; i < corners.Length; i += 3) DropIfFlat(i);
        int[] pieceOf = FindPieces();
        wholeOf = new int[corners.Length / 3];
        wholeAreas = new float[places.Length];
        for (int i = 0; i < corners.Length; i += 3)
            if (corners[i] >= 0) wholeAreas[wholeOf[i / 3] = pieceOf[placeOf[corners[i]]]] += AreaOf(i);
        Bounds?[] pieces = MeasurePieces(pieceOf);
        if (leaders != null) CareForFace(mesh, pieces);
        Vector3[] sizes = [.. pieces.Select(static piece => piece?.Size ?? default)];
        wholeLengths = [.. sizes.Select(static size => size.Length())];
        isCar = care.Contains(VarnishCare);
        areMetal = [.. mesh.Slots.Select(static slot => slot.Material.Metal > LeastMetal)];
        bool canHaveSigns = mesh.Skin == null && !mesh.Slots.Any(static slot => slot.Material.Cutout > 0);
        areLetters = [.. sizes.Select(size => size.Length() is var length && (ThicknessOf(size) < length * Thickest
            ? isCar ? length < LargestOfName : canHaveSigns && length < LargestOfSign
            : isCar && length < LargestBadge))];
        (flatness, edges) = (new Flatness[places.Length], new Flatness[places.Length]);
        MeasureFlatness();
    }

    /// <summary>Each one strays a little further from the mesh, by so many metres, and has fewer triangles.</summary>
    public static SimplerShape[] Simplify(Mesh mesh, params ReadOnlySpan<float> errors)
    {
        var simplifier = new Simplifier(mesh);
        var made = new SimplerShape[errors.Length];
        for (int i = 0; i < errors.Length; i++)
        {
            int[] before = [.. simplifier.corners];
            for (int pass = 0; pass < MostPasses && simplifier.Collapse(errors[i] * errors[i]); pass++) { }
            simplifier.TidySmallPieces(errors[i], before);
            made[i] = simplifier.Finish(mesh);
        }
        return made;
    }

    /// <summary>Equal for meshes that get the same simpler shapes, whatever file they come from.</summary>
    public static byte[] Fingerprint(Mesh mesh, ReadOnlySpan<float> errors)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(MemoryMarshal.AsBytes(mesh.Vertices));
        hash.AppendData(MemoryMarshal.AsBytes(mesh.Triangles));
        if (mesh.Skin != null) hash.AppendData(MemoryMarshal.AsBytes<Pull>(mesh.Skin.Pulls));
        hash.AppendData(MemoryMarshal.AsBytes<MeshPart>([.. mesh.Parts]));
        hash.AppendData(MemoryMarshal.AsBytes<float>([.. mesh.Slots.Select(slot => slot.Material.ClearCoat), .. mesh.Slots.Select(slot => slot.Material.Cutout).Where(static cutout => cutout > 0), .. errors]));
        return hash.GetHashAndReset()[..16];
    }

    /// <summary>For its small parts, and for the skin round them, which would grow over them.</summary>
    void CareForFace(Mesh mesh, Bounds?[] pieces)
    {
        float size = mesh.Bounds.Size.Length();
        List<Bounds> features = [.. mesh.Parts.Select(BoundsOf).Where(bounds => bounds.Size.Length() < size * LargestFeature)];
        Bounds[] faces = [.. features.Select(feature => new Bounds(feature.Min - size * BelowEyes * Vector3.UnitY, feature.Max + size * AboveEyes * new Vector3(0, 1, 2)))];
        features.AddRange(pieces.OfType<Bounds>().Where(piece => piece.Size.Length() < size * LargestOnFace && faces.Any(face => face.Contains(piece.Center))));
        for (int i = 0; i < corners.Length; i += 3)
        {
            if (corners[i] < 0) continue;
            Vector3 middle = (At(i) + At(i + 1) + At(i + 2)) / 3;
            if (features.Any(feature => feature.Contains(middle))) care[i / 3] = FaceCare;
        }

        Bounds BoundsOf(MeshPart part)
        {
            var bounds = new Bounds(vertices[mesh.Triangles[part.First]].Position, vertices[mesh.Triangles[part.First]].Position);
            foreach (int corner in mesh.Triangles.Slice(part.First, part.Count)) bounds = bounds.With(new Bounds(vertices[corner].Position, vertices[corner].Position));
            return bounds;
        }
    }

    void MeasureFlatness()
    {
        Dictionary<(int, int), int> sides = [];
        for (int i = 0; i < corners.Length; i += 3)
        {
            if (corners[i] < 0) continue;
            Vector3 normal = Vector3.Cross(At(i + 1) - At(i), At(i + 2) - At(i));
            float size = normal.Length();
            if (size <= 0) continue;
            var plane = Flatness.Of(normal / size, At(i), size, care[i / 3]);
            for (int side = 0; side < 3; side++)
            {
                int from = placeOf[corners[i + side]], to = placeOf[corners[i + (side + 1) % 3]];
                flatness[from] += plane;
                sides[(from, to)] = i;
            }
        }
        bool[]? isLimb = leaders == null ? null : FindLimbs(leaders);
        // Open edges must not shrink: a wall across them holds them in place.
        foreach (((int from, int to), int i) in sides)
        {
            if (isLimb != null && leaders![cornersAt[from][0]] is var leader && leaders[cornersAt[to][0]] is var next && leader != next && isLimb[leader] && isLimb[next])
            {
                // Straight legs need no corner at the knee, but who sits or walks would have a sail there.
                Vector3 along = places[to] - places[from];
                flatness[from] += Flatness.Of(Vector3.Normalize(along), places[from], along.LengthSquared() * JointWeight, 1) with { Weight = 0 };
            }
            if (sides.TryGetValue((to, from), out int other) && slots[other / 3] == slots[i / 3]) continue;
            Vector3 way = places[to] - places[from], wall = Vector3.Cross(way, Vector3.Cross(At(i + 1) - At(i), At(i + 2) - At(i)));
            if (wall.LengthSquared() <= 0) continue;
            var plane = Flatness.Of(Vector3.Normalize(wall), places[from], way.LengthSquared() * BorderWeight, care[i / 3]);
            flatness[from] += plane;
            flatness[to] += plane;
            // Beside a large wall the corner of its window weighs nothing, and the window would tear.
            if (isCar || leaders != null) continue;
            var edge = Flatness.Of(Vector3.Normalize(wall), places[from], 1, 1);
            edges[from] += edge;
            edges[to] += edge;
        }
    }

    /// <summary>Of all joints, those that move much of the skin.</summary>
    bool[] FindLimbs(int[] leaders)
    {
        const float Least = 0.05f;
        float[] areas = new float[leaders.Max() + 1];
        for (int i = 0; i < corners.Length; i += 3)
            if (corners[i] >= 0) areas[leaders[corners[i]]] += AreaOf(i);
        float all = areas.Sum();
        return [.. areas.Select(area => area > all * Least)];
    }

    /// <summary>Pulls neighbouring corners together, cheapest first, each at most once. Returns whether it is worth going on.</summary>
    bool Collapse(float greatestError)
    {
        List<int>[] trianglesAt = [.. places.Select(_ => new List<int>(6))];
        HashSet<(int, int)> sides = [];
        List<(float Error, int From, int To)> wishes = [];
        for (int i = 0; i < corners.Length; i += 3)
        {
            if (corners[i] < 0) continue;
            for (int side = 0; side < 3; side++)
            {
                int from = placeOf[corners[i + side]], to = placeOf[corners[i + (side + 1) % 3]];
                trianglesAt[from].Add(i);
                if (sides.Add((from, to))) Wish(from, to);
                if (sides.Add((to, from))) Wish(to, from);
            }
        }
        wishes.Sort(static (a, b) => a.Error.CompareTo(b.Error));

        var isTouched = new bool[places.Length];
        int done = 0;
        foreach ((_, int from, int to) in wishes)
        {
            if (isTouched[from] || isTouched[to] || TurnsOver(trianglesAt[from], from, to) || BendsVarnish(trianglesAt[from], from, to)) continue;
            foreach (int i in trianglesAt[from])
                for (int side = 0; side < 3; side++)
                    isTouched[placeOf[corners[i + side]]] = true;
            foreach (int i in trianglesAt[from]) Pull(i, from, to);
            flatness[to] += flatness[from];
            edges[to] += edges[from];
            done++;
        }
        return done > places.Length / 200;

        void Wish(int from, int to)
        {
            // Lids lie closed until their joints open them, and a knee has to bend somewhere.
            if (leaders != null && leaders[cornersAt[from][0]] != leaders[cornersAt[to][0]]) return;
            float error = MathF.Max((flatness[from] + flatness[to]).ErrorAt(places[to]), edges[from].ErrorAt(places[to]));
            if (error <= greatestError) wishes.Add((error, from, to));
        }
    }

    bool TurnsOver(List<int> triangles, int from, int to)
    {
        foreach (int i in triangles)
        {
            Vector3 a = At(i), b = At(i + 1), c = At(i + 2), before = Vector3.Cross(b - a, c - a);
            int placeA = placeOf[corners[i]], placeB = placeOf[corners[i + 1]], placeC = placeOf[corners[i + 2]];
            if (placeA == to || placeB == to || placeC == to) continue; // goes away
            if (placeA == from) a = places[to];
            else if (placeB == from) b = places[to];
            else c = places[to];
            Vector3 after = Vector3.Cross(b - a, c - a);
            if (Vector3.Dot(before, after) <= 0.25f * before.Length() * after.Length()) return true;
        }
        return false;
    }

    /// <summary>The form may be the same while its gloss goes astray.</summary>
    bool BendsVarnish(List<int> triangles, int from, int to)
    {
        const float StillSmooth = 0.97f;
        foreach (int i in triangles)
            for (int side = 0; side < 3 && care[i / 3] == VarnishCare; side++)
            {
                int corner = corners[i + side];
                if (placeOf[corner] == from && Vector3.Dot(vertices[corner].Normal, vertices[MostAlike(corner, to, vertices[corner].TexturePlace)].Normal) < StillSmooth) return true;
            }
        return false;
    }

    void Pull(int triangle, int from, int to)
    {
        Vector2 pictured = PicturedAt(triangle, places[to]);
        for (int side = 0; side < 3; side++)
            if (placeOf[corners[triangle + side]] == from)
                corners[triangle + side] = MostAlike(corners[triangle + side], to, pictured);
        DropIfFlat(triangle);
    }

    /// <summary>Where its picture would go on to.</summary>
    Vector2 PicturedAt(int triangle, Vector3 place)
    {
        Vector3 along = At(triangle + 1) - At(triangle), up = At(triangle + 2) - At(triangle), way = place - At(triangle);
        Vector2 first = vertices[corners[triangle]].TexturePlace, second = vertices[corners[triangle + 1]].TexturePlace - first, third = vertices[corners[triangle + 2]].TexturePlace - first;
        float alongAlong = along.LengthSquared(), upUp = up.LengthSquared(), alongUp = Vector3.Dot(along, up), area = alongAlong * upUp - alongUp * alongUp;
        if (area <= 0) return first;
        float alongWay = Vector3.Dot(along, way), upWay = Vector3.Dot(up, way);
        return first + second * ((upUp * alongWay - alongUp * upWay) / area) + third * ((alongAlong * upWay - alongUp * alongWay) / area);
    }

    void DropIfFlat(int triangle)
    {
        int a = placeOf[corners[triangle]], b = placeOf[corners[triangle + 1]], c = placeOf[corners[triangle + 2]];
        if (a == b || b == c || c == a) corners[triangle] = -1;
    }

    /// <summary>Of the corners at a place: on a hard edge each side has its own, and where one picture ends and another begins.</summary>
    int MostAlike(int corner, int place, Vector2 pictured)
    {
        List<int> there = cornersAt[place];
        int best = there[0];
        float least = float.MaxValue;
        foreach (int other in there)
        {
            float difference = Vector3.DistanceSquared(vertices[corner].Normal, vertices[other].Normal)
                + Vector2.DistanceSquared(pictured, vertices[other].TexturePlace);
            if (difference >= least) continue;
            (best, least) = (other, difference);
        }
        return best;
    }

    /// <summary>
    /// A window sill that hangs together with nothing else never shrinks to a point, but from afar it is none the less. And
    /// letters of which only splinters are left look like dirt: they stay as they were before, until nobody can read them.
    /// </summary>
    void TidySmallPieces(float size, int[] before)
    {
        int[] pieceOf = FindPieces();
        Bounds?[] pieces = MeasurePieces(pieceOf);
        float[] areas = new float[places.Length];
        for (int i = 0; i < corners.Length; i += 3)
            if (corners[i] >= 0) areas[wholeOf[i / 3]] += AreaOf(i);
        for (int i = 0; i < corners.Length; i += 3)
        {
            if (before[i] < 0) continue;
            int whole = wholeOf[i / 3];
            if (care[i / 3] == FaceCare)
            {
                if (size > Rimless && wholeAreas[whole] < 2 * FullestRim * wholeLengths[whole] * wholeLengths[whole]) corners[i] = -1;
                continue;
            }
            float left = areas[whole] / wholeAreas[whole];
            if (isCar && care[i / 3] != VarnishCare && wholeAreas[whole] < wholeLengths[whole] * 2 * size * LeastWidth)
                corners[i] = -1;
            else if (isCar && areLetters[whole] && wholeLengths[whole] < MathF.Min(LargestBadge, size * LeastOfName) && areMetal[slots[i / 3]])
                corners[i] = -1;
            else if (areLetters[whole] && left < (wholeLengths[whole] < LargestBadge ? LeastOfLetter : LeastLeft) && wholeLengths[whole] >= size * LeastLetter)
                before.AsSpan(i, 3).CopyTo(corners.AsSpan(i));
            else if (corners[i] >= 0 && pieces[pieceOf[placeOf[corners[i]]]]!.Value.Size.Length() is var length && (length < size || left < LeastLeft && length < size * (leaders == null ? Splinter : SplinterOfBody)))
                corners[i] = -1;
        }
    }

    static float ThicknessOf(Vector3 size) => MathF.Min(size.X, MathF.Min(size.Y, size.Z));

    Bounds?[] MeasurePieces(int[] pieceOf)
    {
        var bounds = new Bounds?[places.Length];
        for (int i = 0; i < corners.Length; i++)
            if (corners[i - i % 3] >= 0)
            {
                ref Bounds? piece = ref bounds[pieceOf[placeOf[corners[i]]]];
                var corner = new Bounds(At(i), At(i));
                piece = piece?.With(corner) ?? corner;
            }
        return bounds;
    }

    /// <summary>For each place one that stands for all that hang together with it.</summary>
    int[] FindPieces()
    {
        int[] pieceOf = [.. Enumerable.Range(0, places.Length)];
        for (int i = 0; i < corners.Length; i += 3)
            if (corners[i] >= 0)
                for (int side = 1; side < 3; side++)
                    pieceOf[Piece(placeOf[corners[i]])] = Piece(placeOf[corners[i + side]]);
        for (int place = 0; place < pieceOf.Length; place++) pieceOf[place] = Piece(place);
        return pieceOf;

        int Piece(int place)
        {
            while (pieceOf[place] != place) place = pieceOf[place] = pieceOf[pieceOf[place]];
            return place;
        }
    }

    float AreaOf(int triangle) => Vector3.Cross(At(triangle + 1) - At(triangle), At(triangle + 2) - At(triangle)).Length();

    SimplerShape Finish(Mesh original)
    {
        Dictionary<int, int> numbers = [];
        List<int> triangles = [];
        List<MeshPart> parts = [];
        foreach (MeshPart part in original.Parts)
        {
            int first = triangles.Count;
            int[] left = [.. Enumerable.Range(part.First, part.Count).Where(i => corners[i - i % 3] >= 0).Select(i => corners[i])];
            // Panes and overlays are drawn one over the other, in the order they came.
            bool isSolid = part.Slot >= original.Slots.Count || original.Slots[part.Slot].Material.Kind is not (MaterialKind.Glass or MaterialKind.Veil);
            foreach (int corner in isSolid ? TriangleOrder.For(left, vertices.Length) : left)
                triangles.Add(numbers.TryGetValue(corner, out int number) ? number : numbers[corner] = numbers.Count);
            if (triangles.Count > first) parts.Add(new MeshPart(part.Slot, first, triangles.Count - first));
        }
        return new SimplerShape([.. numbers.OrderBy(pair => pair.Value).Select(pair => pair.Key)], [.. triangles], [.. parts]);
    }

    Vector3 At(int corner) => vertices[corners[corner]].Position;

    /// <summary>Planes that meet at a place, as the sum of squared distances to them.</summary>
    readonly record struct Flatness(Vector3 Squares, Vector3 Products, Vector3 Slopes, float Constant, float Weight)
    {
        public static Flatness Of(Vector3 normal, Vector3 on, float weight, float care)
        {
            float away = -Vector3.Dot(normal, on), counts = weight * care;
            return new Flatness(normal * normal * counts, new Vector3(normal.X * normal.Y, normal.Y * normal.Z, normal.Z * normal.X) * counts, normal * (away * counts), away * away * counts, weight);
        }

        public static Flatness operator +(Flatness a, Flatness b) =>
            new(a.Squares + b.Squares, a.Products + b.Products, a.Slopes + b.Slopes, a.Constant + b.Constant, a.Weight + b.Weight);

        public float ErrorAt(Vector3 p) => Weight <= 0 ? 0 : MathF.Abs(Vector3.Dot(Squares, p * p)
            + 2 * Vector3.Dot(Products, new Vector3(p.X * p.Y, p.Y * p.Z, p.Z * p.X)) + 2 * Vector3.Dot(Slopes, p) + Constant) / Weight;
    }
}
