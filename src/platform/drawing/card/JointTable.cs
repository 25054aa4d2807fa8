using System.Numerics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// Where the joints of all bodies stand in this frame, for the corners that follow them on the card.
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
        // Without a card, corners are put into the world before it is asked.
        if (gpu.Corners != null) return;
        int used = 0;
        foreach (MeshView view in figures)
        {
            ReadOnlySpan<Matrix4x4> joints = view.JointsToWorld;
            if (used + joints.Length * RowsAJoint > rows.Length) Array.Resize(ref rows, rows.Length * 2);
            view.FirstJoint = used / RowsAJoint;
            foreach (ref readonly Matrix4x4 m in joints)
            {
                rows[used++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
                rows[used++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
                rows[used++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
            }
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
