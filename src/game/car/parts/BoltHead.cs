namespace Kestrum;

/// <summary>
/// A bolt as one sees it from right above, with the wrench in hand: six slanted edges that each catch another light, on a dark
/// collar, with a mark that turns along. From the side one sees by its shank that it sticks in its hole. The bolts of the models
/// are made to be seen from beside the car.
/// </summary>
static class BoltHead
{
    const int Corners = 6, CollarCorners = 20;

    /// <summary>All of the bolt's size, which is in meters.</summary>
    public const float Radius = 0.74f;

    /// <summary>How many of its parts are its head: after them comes the shank.</summary>
    public const int PartsOfHead = 2;
    const float Top = 0.56f, Height = 0.64f, Slant = 0.13f, Collar = 1, CollarHeight = 0.12f;
    const float MarkLength = 0.34f, MarkWidth = 0.09f, AboveTop = 0.004f;

    /// <summary>In meters: a loose bolt sticks out by a little less.</summary>
    const float ShankLength = 0.029f, ShankRadius = 0.42f;

    static readonly Dictionary<float, Mesh> made = [];

    public static Mesh Of(float size)
    {
        if (made.TryGetValue(size, out Mesh? known)) return known;
        List<MeshVertex> vertices = [];
        List<int> head = [], dark = [], shank = [];
        Ring(head, Corners, Radius, CollarHeight, Radius, Height - Slant);
        Ring(head, Corners, Radius, Height - Slant, Top, Height);
        Disc(head, Corners, Top, Height);
        Ring(dark, CollarCorners, Collar, 0, Collar, CollarHeight);
        Disc(dark, CollarCorners, Collar, CollarHeight);
        Ring(shank, CollarCorners / 2, ShankRadius, -ShankLength / size, ShankRadius, 0);
        Face(dark, new(-MarkWidth, Height + AboveTop, -MarkLength), new(-MarkWidth, Height + AboveTop, MarkLength), new(MarkWidth, Height + AboveTop, MarkLength), new(MarkWidth, Height + AboveTop, -MarkLength));
        return made[size] = new Mesh([.. vertices], [.. head, .. dark, .. shank], [new MeshPart(0, 0, head.Count), new MeshPart(1, head.Count, dark.Count), new MeshPart(2, head.Count + dark.Count, shank.Count)], [new MeshSlot("head", new Material()), new MeshSlot("collar", new Material()), new MeshSlot("shank", new Material())]);

        Vector3 At(int corner, int corners, float radius, float height)
        {
            (float sine, float cosine) = MathF.SinCos(corner * MathF.Tau / corners);
            return new Vector3(sine * radius, height, cosine * radius);
        }

        void Ring(List<int> part, int corners, float lowRadius, float low, float highRadius, float high)
        {
            for (int i = 0; i < corners; i++) Face(part, At(i, corners, highRadius, high), At(i, corners, lowRadius, low), At(i + 1, corners, lowRadius, low), At(i + 1, corners, highRadius, high));
        }

        void Disc(List<int> part, int corners, float radius, float height)
        {
            Vector3 middle = new(0, height, 0);
            for (int i = 0; i < corners; i++) Face(part, middle, At(i, corners, radius, height), At(i + 1, corners, radius, height));
        }

        // Flat, and clockwise from outside.
        void Face(List<int> part, params ReadOnlySpan<Vector3> corners)
        {
            Vector3 normal = Vector3.Normalize(Vector3.Cross(corners[2] - corners[0], corners[1] - corners[0]));
            if (Vector3.Dot(normal, corners[0] + corners[1] + corners[2]) < 0) normal = -normal;
            int first = vertices.Count;
            foreach (Vector3 corner in corners) vertices.Add(new MeshVertex(corner * size, normal));
            for (int i = 2; i < corners.Length; i++) part.AddRange([first, first + i - 1, first + i]);
        }
    }
}
