using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

// What sticks on a skin. Only what has changed is drawn anew, with all that lies there.
public sealed unsafe partial class TexturePainter
{
    /// <summary>A picture is renewed in squares, of which so many lie side by side.</summary>
    const int Squares = 16;

    readonly bool[] changed = new bool[Squares * Squares];
    readonly List<UnwrappedMesh.Corner> quads = [];
    uint quadLayout, quadBuffer;

    /// <summary>Draws anew what a skin wears within a ball: these stickers, later ones on top. Without a radius, all of it.</summary>
    public void Stick(RenderTexture texture, Skin skin, ReadOnlySpan<Sticker> stickers, Vector3 middle = default, float radius = 0)
    {
        if (!Begin(texture)) return;
        GL gl = gpu!.Gl;
        UnwrappedMesh surface = skin.On(gpu);
        if (radius <= 0) ClearAll(gl);
        surface.Choose(gl, radius > 0 ? new Vector4(middle, 1 / radius) : default);
        if (radius > 0) Draw(gl, surface, default, new Vector4(middle, radius));
        gl.FrontFace(FrontFaceDirection.Ccw);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        foreach (ref readonly Sticker sticker in stickers)
        {
            float far = sticker.Reach + radius;
            if (radius > 0 && Vector3.DistanceSquared(sticker.Place, middle) >= far * far) continue;
            if (radius <= 0) surface.Choose(gl, new Vector4(sticker.Place, 1 / sticker.Reach));
            Draw(gl, surface, sticker, new Vector4(middle, radius));
        }
        gl.Disable(EnableCap.Blend);
        if (radius > 0) RenewLevels(gl, texture, skin, surface.Chosen);
        gl.BindVertexArray(0);
        bool hadOldLevels = texture.OnCard!.HasOldLevels;
        End(texture);
        if (radius > 0) texture.OnCard.HasOldLevels = hadOldLevels;
    }

    static void ClearAll(GL gl)
    {
        Vector4 nothing = default;
        gl.ClearBuffer(BufferKind.Color, 0, (float*)&nothing);
    }

    /// <summary>One without a picture takes off what is there.</summary>
    void Draw(GL gl, UnwrappedMesh surface, in Sticker sticker, Vector4 region)
    {
        if (sticker.Picture != null) gpu!.Textures.Bind(TextureBinder.Picture, sticker.Picture);
        Vector3 up = sticker.Up, right = Vector3.Cross(sticker.Normal, up);
        Vector2 size = sticker.Picture == null ? Vector2.One : sticker.Size;
        Shader stick = Use("stick");
        stick.Set("region", region);
        stick.Set("middle", new Vector4(sticker.Place, 0));
        stick.Set("normal", new Vector4(sticker.Normal, 0));
        stick.Set("toRight", new Vector4(right / size.X, 0));
        stick.Set("toUp", new Vector4(up / size.Y, 0));
        stick.Set("tint", sticker.Picture == null ? default : InLight(sticker.Tint));
        stick.Set("glow", sticker.Picture == null ? default : InLight(sticker.Glow));
        stick.Set("rim", new Vector4(new Vector2(sticker.GlowWidth) / size, sticker.Shine, 0));
        surface.DrawChosen(gl);
    }

    /// <summary>The whole picture would take far longer than what was drawn.</summary>
    void RenewLevels(GL gl, RenderTexture texture, Skin skin, ReadOnlySpan<uint> corners)
    {
        FindChanged(skin, corners);
        if (quads.Count == 0) return;
        if (quadLayout == 0) (quadLayout, quadBuffer) = UnwrappedMesh.Layout(gl);
        gl.BindVertexArray(quadLayout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, quadBuffer);
        gl.BufferData<UnwrappedMesh.Corner>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(quads), BufferUsageARB.StreamDraw);

        uint name = texture.OnCard!.Name;
        gpu!.Textures.Bind(TextureBinder.Picture, TextureTarget.Texture2D, name);
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureBinder.Picture);
        Shader half = Use("level");
        for (int level = 1, width = texture.Width / 2, height = texture.Height / 2; width > 0 && height > 0; level++, width /= 2, height /= 2)
        {
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBaseLevel, level - 1);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, level - 1);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, name, level);
            gl.Viewport(0, 0, (uint)width, (uint)height);
            half.Set("pixelSize", new Vector4(1f / width, 1f / height, 0, 0));
            gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)quads.Count);
        }
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBaseLevel, 0);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 1000);
    }

    void FindChanged(Skin skin, ReadOnlySpan<uint> corners)
    {
        Array.Clear(changed);
        for (int i = 0; i < corners.Length; i += 3)
        {
            Vector2 a = skin.Corners[(int)corners[i]].Place, b = skin.Corners[(int)corners[i + 1]].Place, c = skin.Corners[(int)corners[i + 2]].Place;
            Vector2 from = Vector2.Min(a, Vector2.Min(b, c)) * Squares, to = Vector2.Max(a, Vector2.Max(b, c)) * Squares;
            for (int y = Math.Max((int)from.Y, 0); y <= Math.Min((int)to.Y, Squares - 1); y++)
                for (int x = Math.Max((int)from.X, 0); x <= Math.Min((int)to.X, Squares - 1); x++)
                    changed[y * Squares + x] = true;
        }
        quads.Clear();
        for (int i = 0; i < changed.Length; i++)
        {
            if (!changed[i]) continue;
            Vector2 from = new Vector2(i % Squares, i / Squares) / Squares, to = from + new Vector2(1f / Squares);
            UnwrappedMesh.Corner upperLeft = new(new Vector3(-1, -1, 0), from), lowerRight = new(new Vector3(1, 1, 0), to);
            UnwrappedMesh.Corner upperRight = new(new Vector3(1, -1, 0), new Vector2(to.X, from.Y)), lowerLeft = new(new Vector3(-1, 1, 0), new Vector2(from.X, to.Y));
            quads.AddRange([upperLeft, upperRight, lowerRight, upperLeft, lowerRight, lowerLeft]);
        }
    }
}
