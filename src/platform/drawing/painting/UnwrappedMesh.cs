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
    internal readonly record struct Corner(Vector3 Position, Vector2 Place);

    readonly GpuWaste waste;
    readonly uint layout, buffer, order;

    /// <summary>Round each triangle: its middle and its radius.</summary>
    readonly Vector4[] balls;
    readonly uint[] reached;
    int chosen;
    bool isWhole;

    internal UnwrappedMesh(Gpu gpu, string slot, List<Corner> corners)
    {
        (waste, Slot, balls, reached) = (gpu.Waste, slot, BallsOf(corners), new uint[corners.Count]);
        GL gl = gpu.Gl;
        (layout, buffer) = Layout(gl);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(corners), BufferUsageARB.StaticDraw);
        order = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, order);
    }

    ~UnwrappedMesh()
    {
        waste.Add(GpuThing.VertexArray, layout);
        waste.Add(GpuThing.Buffer, buffer);
        waste.Add(GpuThing.Buffer, order);
    }

    string Slot { get; }

    /// <summary>An empty buffer of such corners, ready to be filled.</summary>
    public static (uint Layout, uint Buffer) Layout(GL gl)
    {
        (uint layout, uint buffer) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.EnableVertexAttribArray(0);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)0);
        gl.EnableVertexAttribArray(1);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)sizeof(Vector3));
        return (layout, buffer);
    }

    /// <summary>Of a cloud with a size only what it reaches: strokes come often, and most of a car is far from each.</summary>
    public static void Draw(Gpu gpu, Mesh mesh, string slot, Vector4 cloud)
    {
        if (mesh.Unwrapped?.Slot != slot) mesh.Unwrapped = new UnwrappedMesh(gpu, slot, Unwrap(mesh, slot));
        mesh.Unwrapped.Choose(gpu.Gl, cloud);
        mesh.Unwrapped.DrawChosen(gpu.Gl);
        gpu.Gl.BindVertexArray(0);
    }

    /// <summary>Whatever is drawn from now on, it is only what a cloud reaches; without a size, the cloud is everywhere.</summary>
    public void Choose(GL gl, Vector4 cloud)
    {
        gl.BindVertexArray(layout);
        isWhole = cloud.W == 0;
        chosen = isWhole ? 0 : Reach(cloud);
        if (chosen > 0) gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, reached.AsSpan(0, chosen), BufferUsageARB.StreamDraw);
    }

    public void DrawChosen(GL gl)
    {
        if (isWhole) gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)reached.Length);
        else if (chosen > 0) gl.DrawElements(PrimitiveType.Triangles, (uint)chosen, DrawElementsType.UnsignedInt, null);
    }

    int Reach(Vector4 cloud)
    {
        (Vector3 middle, float radius, int count) = (new Vector3(cloud.X, cloud.Y, cloud.Z), 1 / cloud.W, 0);
        for (int i = 0; i < balls.Length; i++)
        {
            Vector4 ball = balls[i];
            float far = radius + ball.W;
            if (Vector3.DistanceSquared(new Vector3(ball.X, ball.Y, ball.Z), middle) >= far * far) continue;
            for (int corner = 0; corner < 3; corner++) reached[count++] = (uint)(i * 3 + corner);
        }
        return count;
    }

    internal static Vector4[] BallsOf(List<Corner> corners)
    {
        var balls = new Vector4[corners.Count / 3];
        for (int i = 0; i < balls.Length; i++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = (corners[i * 3].Position, corners[i * 3 + 1].Position, corners[i * 3 + 2].Position);
            Vector3 middle = (a + b + c) / 3;
            balls[i] = new Vector4(middle, MathF.Sqrt(MathF.Max(Vector3.DistanceSquared(a, middle), MathF.Max(Vector3.DistanceSquared(b, middle), Vector3.DistanceSquared(c, middle)))));
        }
        return balls;
    }

    internal static List<Corner> Unwrap(Mesh mesh, string slot)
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
        // Wound like the triangle that it belongs to.
        corners.AddRange([end, start, farStart, end, farStart, farEnd]);
    }

    static (int, int) Rounded(Vector2 place) => ((int)MathF.Round(place.X * Finest), (int)MathF.Round(place.Y * Finest));
}
