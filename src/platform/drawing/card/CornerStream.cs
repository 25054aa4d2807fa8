using System.Numerics;
using System.Runtime.Intrinsics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>Of a <see cref="CornerStream"/>, what one call draws.</summary>
readonly record struct CornerRange(int FirstCorner, int EndCorner, int FirstTriangle, int EndTriangle);

/// <summary>
/// Many small things drawn as one. Without a card each call costs the processor as much as hundreds of triangles, so the
/// corners of all that look alike are put into the world here, one after the other. The driver has read them when a call
/// returns, so the next ones take their place, which is still in the cache.
/// </summary>
sealed unsafe partial class CornerStream(GL gl)
{
    const int CornerSize = 56, PlaceAt = 32, NormalAt = 44;

    // The last corner is written in steps that reach past its end.
    const int Slack = 64;

    Vector128<float>[] points = [];
    uint layout, corners, triangles;
    byte* cornersAt;
    int* trianglesAt;
    int cornerRoom = 1 << 16, triangleRoom = 1 << 18;
    int usedCorners, usedTriangles;
    CornerRange added;

    public static bool IsPossible(GL gl) => Vector128.IsHardwareAccelerated && gl.IsExtensionPresent("GL_ARB_buffer_storage");

    /// <summary>Puts what an eye sees of one thing behind those that wait to be drawn. False when there is no room left for it.</summary>
    /// <param name="paint">Null where the shader asks for all that a corner has.</param>
    /// <param name="samples">Null where all that the eye sees of it must be drawn.</param>
    /// <param name="mayBeHidden">By what the last picture has shown.</param>
    /// <param name="seesOneSide">Of what bends, only that tells which triangles show their backs.</param>
    /// <param name="sway">As for <see cref="MeshView"/>; 0 where it stands still.</param>
    public bool Add(MeshView thing, Mesh mesh, in MeshPart part, float sway, Vector256<int>? paint, in FacetEye eye, in SampleGrid? samples, bool mayBeHidden, bool seesOneSide)
    {
        MeshFacets facets = mesh.Facets;
        (int first, int count) = facets.CornersOf(part);
        if (layout == 0 || usedCorners + count > cornerRoom || usedTriangles + part.Count + 1 > triangleRoom) return false;
        var kept = new Span<int>(trianglesAt + usedTriangles, part.Count + 1);
        ReadOnlySpan<MeshVertex> all = mesh.Corners.AsSpan(first, count);
        int seen = facets.Seen(part, eye, -first, kept);
        if (seen == 0) return true;
        byte* to = cornersAt + usedCorners * (nint)CornerSize;
        bool isLively = thing.Bends || sway > 0;
        if (isLively)
        {
            PutCorners(all, thing.ToWorld, eye.IsMirrored, paint, to);
            if (thing.Bends) Bend(all, mesh.Skin!.Pulls.AsSpan(first, count), thing.JointsToWorld, to);
            else Sway(all, sway, mesh.Bounds.Max.Y, to);
        }
        if (samples is { } grid)
        {
            if (count > points.Length) points = new Vector128<float>[count * 2];
            seen = isLively ? grid.Keep(kept[..seen], to + PlaceAt, CornerSize, count, points, mayBeHidden, seesOneSide) : grid.Keep(kept[..seen], all, thing.ToWorld, points, mayBeHidden);
            if (seen == 0) return true;
        }
        if (!isLively) PutCorners(all, thing.ToWorld, eye.IsMirrored, paint, to);
        int* number = trianglesAt + usedTriangles;
        for (int i = 0; i < seen; i += Vector256<int>.Count) (Vector256.Load(number + i) + Vector256.Create(usedCorners)).Store(number + i);
        usedCorners += count;
        usedTriangles += seen;
        return true;
    }

    /// <summary>What has been added since the last time.</summary>
    public CornerRange Take()
    {
        CornerRange all = added with { EndCorner = usedCorners, EndTriangle = usedTriangles };
        added = new CornerRange(usedCorners, usedCorners, usedTriangles, usedTriangles);
        return all;
    }

    /// <param name="sways">Leaves let light through.</param>
    public void Draw(in CornerRange range, MeshShade shade, bool sways)
    {
        if (range.EndTriangle == range.FirstTriangle) return;
        gl.BindVertexArray(layout);
        gl.VertexAttrib4(8, (float)shade + 1, 0f, sways ? 1f : 0f, 0f);
        gl.DrawRangeElements(PrimitiveType.Triangles, (uint)range.FirstCorner, (uint)range.EndCorner - 1, (uint)(range.EndTriangle - range.FirstTriangle), DrawElementsType.UnsignedInt, (void*)(range.FirstTriangle * (nint)sizeof(int)));
    }

    /// <summary>All that was added has been drawn: what comes next takes its place.</summary>
    public void Clear()
    {
        usedCorners = usedTriangles = 0;
        added = default;
    }

    /// <summary>Colour, metal and roughness, as they take the place of where a corner lies on the thing itself and on the picture of baked light.</summary>
    public static Vector256<int> PaintOf(in MaterialValues values)
    {
        Vector128<int> color = values.Color.AsVector128().AsInt32();
        int surface = Share(values.Surface.X) | Share(values.Surface.Y) << 16;
        return Vector256.Create(0, surface, 0, color[0], color[1], color[2], 0, 0);

        static int Share(float of) => (int)(Math.Clamp(of, 0, 1) * ushort.MaxValue + 0.5f);
    }

    static void PutCorners(ReadOnlySpan<MeshVertex> from, in Matrix4x4 toWorld, bool isMirrored, Vector256<int>? paint, byte* to)
    {
        Vector128<float> x = toWorld.X.AsVector128(), y = toWorld.Y.AsVector128(), z = toWorld.Z.AsVector128(), place = toWorld.W.AsVector128();
        // Right for uneven scales as well; what is mirrored would be inside out.
        float side = isMirrored ? -1 : 1;
        Vector3 right = toWorld.X.AsVector3(), up = toWorld.Y.AsVector3(), ahead = toWorld.Z.AsVector3();
        Vector128<float> normalX = (Vector3.Cross(up, ahead) * side).AsVector128(), normalY = (Vector3.Cross(ahead, right) * side).AsVector128(), normalZ = (Vector3.Cross(right, up) * side).AsVector128();

        Vector256<int> paintThere = paint ?? default, painted = paint == null ? default : Vector256.Create(0, -1, 0, -1, -1, -1, 0, 0);

        fixed (MeshVertex* first = from)
        {
            byte* at = (byte*)first;
            for (int i = 0; i < from.Length; i++, at += sizeof(MeshVertex), to += CornerSize)
            {
                Vector256.ConditionalSelect(painted, paintThere, Vector256.Load((int*)at)).Store((int*)to);
                float* position = (float*)(at + MeshVertex.PlaceAt);
                Vector128<float> here = Vector128.MultiplyAddEstimate(Vector128.Create(position[0]), x, Vector128.MultiplyAddEstimate(Vector128.Create(position[1]), y, Vector128.MultiplyAddEstimate(Vector128.Create(position[2]), z, place)));
                uint packed = *(uint*)at;
                float nx = (int)(packed << 22) >> 22, ny = (int)(packed << 12) >> 22, nz = (int)(packed << 2) >> 22;
                Vector128<float> normal = Vector128.MultiplyAddEstimate(Vector128.Create(nx), normalX, Vector128.MultiplyAddEstimate(Vector128.Create(ny), normalY, Vector128.Create(nz) * normalZ));
                Vector128.Store(here, (float*)(to + PlaceAt));
                Vector128.Store(normal, (float*)(to + NormalAt));
            }
        }
    }

    /// <summary>While nothing waits to be drawn. More than needed would no longer fit into the cache, and its first touch holds up a picture for 50 ms.</summary>
    public void MakeRoomFor(Mesh mesh, in MeshPart part) => MakeRoom(mesh.Facets.CornersOf(part).Count, part.Count + 1);

    public void MakeRoom(int leastCorners = 0, int leastTriangles = 0)
    {
        if (layout != 0 && leastCorners <= cornerRoom && leastTriangles <= triangleRoom) return;
        if (layout != 0)
        {
            gl.DeleteVertexArray(layout);
            gl.DeleteBuffer(corners);
            gl.DeleteBuffer(triangles);
        }
        while (cornerRoom < leastCorners) cornerRoom *= 2;
        while (triangleRoom < leastTriangles) triangleRoom *= 2;

        gl.BindVertexArray(layout = gl.GenVertexArray());
        cornersAt = (byte*)Make(BufferTargetARB.ArrayBuffer, out corners, (nuint)(cornerRoom * (long)CornerSize + Slack));
        trianglesAt = (int*)Make(BufferTargetARB.ElementArrayBuffer, out triangles, (nuint)(triangleRoom * (long)sizeof(int) + Slack));
        Field(0, 4, VertexAttribPointerType.Int2101010Rev, true, 0);
        Field(1, 2, VertexAttribPointerType.UnsignedShort, true, 4);
        Field(2, 4, VertexAttribPointerType.UnsignedByte, true, 8);
        Field(3, 3, VertexAttribPointerType.Float, false, MeshVertex.PlaceAt);
        Field(4, 2, VertexAttribPointerType.Float, false, 24);
        Field(5, 3, VertexAttribPointerType.Float, false, PlaceAt);
        Field(6, 3, VertexAttribPointerType.Float, false, NormalAt);

        void Field(uint place, int count, VertexAttribPointerType type, bool isShare, int offset)
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, count, type, isShare, CornerSize, (void*)offset);
        }
    }

    void* Make(BufferTargetARB target, out uint buffer, nuint size)
    {
        const MapBufferAccessMask use = MapBufferAccessMask.WriteBit | MapBufferAccessMask.PersistentBit | MapBufferAccessMask.CoherentBit;
        buffer = gl.GenBuffer();
        gl.BindBuffer(target, buffer);
        gl.BufferStorage((BufferStorageTarget)target, size, null, (BufferStorageMask)use);
        return gl.MapBufferRange(target, 0, size, use);
    }
}
