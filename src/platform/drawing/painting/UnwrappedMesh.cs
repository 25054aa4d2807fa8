using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What a slot of a mesh shows of its picture, as triangles on that picture. Around each piece lies a rim of one pixel:
/// where surfaces meet that are apart on the picture, the pixels beside them would be seen as a dotted line.
/// </summary>
sealed unsafe class UnwrappedMesh
{
    /// <summary>As fine as places are told apart, and pixels of the largest pictures.</summary>
    const float Finest = 1 << 16, Pixel = 1f / 2048;

    [StructLayout(LayoutKind.Sequential)]
    readonly record struct Corner(Vector3 Position, Vector2 Place);

    readonly GpuWaste waste;
    readonly uint layout, buffer;
    readonly int count;

    UnwrappedMesh(Gpu gpu, string slot, List<Corner> corners)
    {
        (waste, Slot, count) = (gpu.Waste, slot, corners.Count);
        GL gl = gpu.Gl;
        layout = gl.GenVertexArray();
        buffer = gl.GenBuffer();
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(corners), BufferUsageARB.StaticDraw);
        gl.EnableVertexAttribArray(0);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)0);
        gl.EnableVertexAttribArray(1);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)sizeof(Vector3));
    }

    ~UnwrappedMesh()
    {
        waste.Add(GpuThing.VertexArray, layout);
        waste.Add(GpuThing.Buffer, buffer);
    }

    string Slot { get; }

    public static void Draw(Gpu gpu, Mesh mesh, string slot)
    {
        if (mesh.Unwrapped?.Slot != slot) mesh.Unwrapped = new UnwrappedMesh(gpu, slot, Unwrap(mesh, slot));
        gpu.Gl.BindVertexArray(mesh.Unwrapped.layout);
        gpu.Gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)mesh.Unwrapped.count);
        gpu.Gl.BindVertexArray(0);
    }

    static List<Corner> Unwrap(Mesh mesh, string slot)
    {
        List<Corner> corners = [];
        // An edge that two triangles share lies within a piece.
        Dictionary<(int, int, int, int), (Corner Start, Corner End, Vector2 Inside)?> edges = [];
        foreach (MeshPart part in mesh.Parts)
        {
            if (mesh.Slots[part.Slot].Name != slot) continue;
            for (int i = part.First; i < part.First + part.Count; i += 3)
            {
                (Corner a, Corner b, Corner c) = (At(i), At(i + 1), At(i + 2));
                corners.AddRange([a, b, c]);
                Note(a, b, c.Place);
                Note(b, c, a.Place);
                Note(c, a, b.Place);
            }
        }
        foreach (var edge in edges.Values)
            if (edge is { } rim)
                AddRim(rim.Start, rim.End, rim.Inside, corners);
        return corners;

        Corner At(int index) => new(mesh.Vertices[mesh.Triangles[index]].Position, mesh.Vertices[mesh.Triangles[index]].TexturePlace);

        void Note(Corner start, Corner end, Vector2 inside)
        {
            (int x, int y) first = Rounded(start.Place), second = Rounded(end.Place);
            if (first == second) return;
            if (first.CompareTo(second) > 0) (first, second) = (second, first);
            (int, int, int, int) key = (first.x, first.y, second.x, second.y);
            edges[key] = edges.ContainsKey(key) ? null : (start, end, inside);
        }
    }

    static void AddRim(Corner start, Corner end, Vector2 inside, List<Corner> corners)
    {
        Vector2 along = Vector2.Normalize(end.Place - start.Place), away = new(-along.Y, along.X);
        if (Vector2.Dot(inside - start.Place, away) > 0) away = -away;
        Corner farStart = start with { Place = start.Place + away * Pixel }, farEnd = end with { Place = end.Place + away * Pixel };
        corners.AddRange([start, end, farEnd, start, farEnd, farStart]);
    }

    static (int, int) Rounded(Vector2 place) => ((int)MathF.Round(place.X * Finest), (int)MathF.Round(place.Y * Finest));
}
