namespace Kestrum;

/// <summary>Corners of a closed line on a plan, clockwise.</summary>
static class Outline2D
{
    const float Close = 0.005f; // meters

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Positive when they go round clockwise.</summary>
    public static float SignedArea(List<Vector2> corners)
    {
        float twice = 0;
        for (int i = 0; i < corners.Count; i++) twice -= Cross(corners[i], corners[(i + 1) % corners.Count]);
        return twice / 2;
    }

    public static Vector2 Middle(List<Vector2> corners)
    {
        Vector2 sum = default;
        foreach (Vector2 corner in corners) sum += corner;
        return sum / corners.Count;
    }

    /// <summary>The way out of the shape, across the edge that begins at this corner.</summary>
    public static Vector2 Outward(Vector2 from, Vector2 to)
    {
        Vector2 way = Vector2.Normalize(to - from);
        return new Vector2(-way.Y, way.X);
    }

    public static bool HasDouble(List<Vector2> corners)
    {
        for (int i = 0; i < corners.Count; i++)
            if (Vector2.DistanceSquared(corners[i], corners[(i + 1) % corners.Count]) < Close * Close)
                return true;
        return false;
    }

    /// <summary>An edge runs through another one, or touches it.</summary>
    public static bool CrossesItself(List<Vector2> corners)
    {
        int count = corners.Count;
        for (int i = 0; i < count; i++)
        {
            // Straight back along the edge it came by.
            Vector2 way = Vector2.Normalize(corners[(i + 1) % count] - corners[i]), next = Vector2.Normalize(corners[(i + 2) % count] - corners[(i + 1) % count]);
            if (Vector2.Dot(way, next) < -0.9999f) return true;
            for (int j = i + 2; j < count; j++)
                if ((i != 0 || j != count - 1) && Meet(corners[i], corners[i + 1], corners[j], corners[(j + 1) % count]))
                    return true;
        }
        return false;
    }

    static bool Meet(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        float cSide = Cross(b - a, c - a), dSide = Cross(b - a, d - a), aSide = Cross(d - c, a - c), bSide = Cross(d - c, b - c);
        if (cSide * dSide > 0 || aSide * bSide > 0) return false;
        // On one line: only if they overlap there.
        return cSide != 0 || dSide != 0 || Vector2.Dot(a - c, a - d) <= 0 || Vector2.Dot(b - c, b - d) <= 0 || Vector2.Dot(c - a, c - b) <= 0;
    }

    /// <summary>
    /// Cuts the surface into triangles, ear by ear, and adds their corners: numbers in the list, clockwise. The room it works
    /// in is emptied first.
    /// </summary>
    public static void Triangulate(List<Vector2> corners, List<int> rest, List<int> triangles)
    {
        rest.Clear();
        for (int i = 0; i < corners.Count; i++) rest.Add(i);
        for (int at = 0, misses = 0; rest.Count > 2 && misses <= rest.Count;)
        {
            int before = rest[(at + rest.Count - 1) % rest.Count], ear = rest[at % rest.Count], after = rest[(at + 1) % rest.Count];
            if (!IsEar(corners, rest, before, ear, after))
            {
                (at, misses) = ((at + 1) % rest.Count, misses + 1);
                continue;
            }
            triangles.Add(before);
            triangles.Add(ear);
            triangles.Add(after);
            rest.RemoveAt(at % rest.Count);
            // The next but one, or all triangles would meet in one corner.
            (at, misses) = ((at + 1) % rest.Count, 0);
        }
    }

    static bool IsEar(List<Vector2> corners, List<int> rest, int before, int ear, int after)
    {
        Vector2 a = corners[before], b = corners[ear], c = corners[after];
        if (Cross(b - a, c - b) >= 0) return false;
        foreach (int other in rest)
        {
            if (other == before || other == ear || other == after) continue;
            Vector2 p = corners[other];
            if (Cross(b - a, p - a) <= 0 && Cross(c - b, p - b) <= 0 && Cross(a - c, p - c) <= 0) return false;
        }
        return true;
    }
}
