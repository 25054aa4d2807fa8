namespace Kestrum.Platform;

/// <summary>
/// Puts triangles that share corners one after the other, since a card keeps only the last few corners it has worked out.
/// After P. Sander, D. Nehab and J. Barczak, "Fast triangle reordering for vertex locality and reduced overdraw".
/// </summary>
static class TriangleOrder
{
    const int Remembered = 24;

    /// <summary>The triangles keep their corners and sides.</summary>
    public static int[] For(ReadOnlySpan<int> triangles, int corners)
    {
        int[] first = new int[corners + 1], left = new int[corners], seen = new int[corners];
        foreach (int corner in triangles) first[corner + 1]++;
        for (int i = 0; i < corners; i++) (left[i], first[i + 1]) = (first[i + 1], first[i + 1] + first[i]);
        int[] around = new int[triangles.Length], filled = first[..corners];
        for (int i = 0; i < triangles.Length; i++) around[filled[triangles[i]]++] = i / 3;

        var isDone = new bool[triangles.Length / 3];
        List<int> ordered = new(triangles.Length), near = [];
        Stack<int> trail = [];
        int time = Remembered + 1, next = 0;
        for (int middle = triangles.Length > 0 ? triangles[0] : -1; middle >= 0; middle = Next(triangles))
        {
            near.Clear();
            for (int i = first[middle]; i < first[middle + 1]; i++)
            {
                int triangle = around[i];
                if (isDone[triangle]) continue;
                isDone[triangle] = true;
                foreach (int corner in triangles.Slice(triangle * 3, 3))
                {
                    ordered.Add(corner);
                    near.Add(corner);
                    trail.Push(corner);
                    left[corner]--;
                    if (time - seen[corner] > Remembered) seen[corner] = time++;
                }
            }
        }
        return [.. ordered];

        // The corner that will be forgotten soonest, if there is time for all its triangles; at a dead end one of the last.
        int Next(ReadOnlySpan<int> all)
        {
            int best = -1, oldest = -1;
            foreach (int corner in near)
            {
                if (left[corner] == 0) continue;
                int age = time - seen[corner], rank = age + 2 * left[corner] <= Remembered ? age : 0;
                if (rank > oldest) (best, oldest) = (corner, rank);
            }
            while (best < 0 && trail.TryPop(out int corner))
                if (left[corner] > 0) best = corner;
            for (; best < 0 && next < all.Length; next++)
                if (left[all[next]] > 0) best = all[next];
            return best;
        }
    }
}
