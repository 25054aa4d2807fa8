using System.Numerics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// Where the joints of all bodies stand in this frame, for the corners that follow them. It is a picture and no buffer: without a
/// card, the driver makes the shaders that read a buffer anew whenever others have looked at pictures in between.
/// </summary>
sealed unsafe class JointTable(Gpu gpu)
{
    // The same width is in corner.glsl.
    const int RowsAJoint = 3, Width = 256 * RowsAJoint;

    Vector4[] rows = new Vector4[Width * 4];
    uint texture;
    int height;

    public void Write(List<MeshView> figures)
    {
        int used = 0;
        foreach (MeshView view in figures)
        {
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
        if (texture == 0) texture = gl.GenTexture();
        gpu.Textures.Bind(TextureBinder.Joints, TextureTarget.Texture2D, texture);
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureBinder.Joints);
        if (height != rows.Length / Width) MakeRoom(gl);
        gl.TexSubImage2D<Vector4>(TextureTarget.Texture2D, 0, 0, 0, Width, (uint)((used + Width - 1) / Width), PixelFormat.Rgba, PixelType.Float, rows);
    }

    void MakeRoom(GL gl)
    {
        height = rows.Length / Width;
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba32f, Width, (uint)height, 0, PixelFormat.Rgba, PixelType.Float, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Nearest);
    }
}
