using System.Numerics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>Where the joints of all bodies stand in this frame, for the corners that follow them.</summary>
sealed unsafe class JointTable(Gpu gpu)
{
    const int RowsAJoint = 3;

    Vector4[] rows = new Vector4[1024];
    uint buffer, texture;

    public void Write(List<MeshView> views)
    {
        int used = 0;
        foreach (MeshView view in views)
        {
            if (!view.Bends) continue;
            int count = view.Mesh!.Skin!.ToJoints.Length * RowsAJoint;
            if (used + count > rows.Length) Array.Resize(ref rows, rows.Length * 2);
            view.WriteJoints(rows.AsSpan(used, count));
            view.FirstJoint = used / RowsAJoint;
            used += count;
        }
        if (used > 0) Copy(used);
    }

    void Copy(int used)
    {
        GL gl = gpu.Gl;
        if (buffer == 0) (buffer, texture) = (gl.GenBuffer(), gl.GenTexture());
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        // A new store each time, so that the card can go on reading the last one.
        gl.BufferData<Vector4>(BufferTargetARB.TextureBuffer, rows.AsSpan(0, used), BufferUsageARB.StreamDraw);
        gpu.Textures.Bind(TextureBinder.Joints, TextureTarget.TextureBuffer, texture);
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureBinder.Joints);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, buffer);
    }
}
