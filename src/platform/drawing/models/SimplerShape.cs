namespace Kestrum.Platform;

/// <summary>What a simpler version keeps of a mesh: some of its corners, in the order of their first use, and triangles between them.</summary>
sealed record SimplerShape(int[] Corners, int[] Triangles, MeshPart[] Parts)
{
    public Mesh Of(Mesh whole) => whole.With([.. Corners.Select(corner => whole.Corners[corner])], Triangles, Parts, Corners);

    // Most corners follow the one before, and most triangles use the last few: as differences they take a byte each.
    public void Write(BinaryWriter to)
    {
        to.Write7BitEncodedInt(Parts.Length);
        foreach (MeshPart part in Parts)
        {
            to.Write7BitEncodedInt(part.Slot);
            to.Write7BitEncodedInt(part.Count);
        }
        to.Write7BitEncodedInt(Corners.Length);
        int expected = 0;
        foreach (int corner in Corners)
        {
            int away = corner - expected;
            to.Write7BitEncodedInt(away << 1 ^ away >> 31);
            expected = corner + 1;
        }
        int newest = 0;
        foreach (int corner in Triangles)
        {
            to.Write7BitEncodedInt(newest - corner);
            if (corner == newest) newest++;
        }
    }

    public static SimplerShape Read(BinaryReader from)
    {
        var parts = new MeshPart[from.Read7BitEncodedInt()];
        int count = 0;
        for (int i = 0; i < parts.Length; i++)
        {
            parts[i] = new MeshPart(from.Read7BitEncodedInt(), count, from.Read7BitEncodedInt());
            count += parts[i].Count;
        }
        int[] corners = new int[from.Read7BitEncodedInt()], triangles = new int[count];
        int expected = 0, newest = 0;
        foreach (ref int corner in corners.AsSpan())
        {
            int away = from.Read7BitEncodedInt();
            corner = expected + (away >> 1 ^ -(away & 1));
            expected = corner + 1;
        }
        foreach (ref int corner in triangles.AsSpan())
        {
            corner = newest - from.Read7BitEncodedInt();
            if (corner == newest) newest++;
        }
        return new SimplerShape(corners, triangles, parts);
    }
}
