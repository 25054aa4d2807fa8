using System.Numerics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

// What sticks on a skin. Only what has changed is drawn anew, with all that lies there.
public sealed unsafe partial class TexturePainter
{
    /// <summary>
    /// So many of its smaller versions follow at once what is drawn into a part of a picture; from farther away one sees it
    /// when all is drawn. Each is drawn like the first: to make it from that would mean to wait for the card.
    /// </summary>
    const int QuickLevels = 3;

    /// <summary>Draws anew what a skin wears within a ball: these stickers, later ones on top. Without a radius, all of it.</summary>
    public void Stick(RenderTexture texture, Skin skin, ReadOnlySpan<Sticker> stickers, Vector3 middle = default, float radius = 0)
    {
        if (!Begin(texture)) return;
        GL gl = gpu!.Gl;
        UnwrappedMesh surface = skin.On(gpu);
        var region = new Vector4(middle, radius);
        gl.FrontFace(FrontFaceDirection.Ccw);
        if (radius <= 0)
        {
            ClearAll(gl);
            BlendOver(gl);
            foreach (ref readonly Sticker sticker in stickers)
            {
                surface.Choose(gl, new Vector4(sticker.Place, 1 / sticker.Reach));
                Draw(gl, surface, sticker, region);
            }
        }
        else
        {
            surface.Choose(gl, new Vector4(middle, 1 / radius));
            for (int level = 0; level < QuickLevels; level++)
            {
                if (level > 0)
                {
                    gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.OnCard!.Name, level);
                    gl.Viewport(0, 0, (uint)(texture.Width >> level), (uint)(texture.Height >> level));
                }
                gl.Disable(EnableCap.Blend);
                Draw(gl, surface, default, region);
                BlendOver(gl);
                foreach (ref readonly Sticker sticker in stickers)
                {
                    float far = sticker.Reach + radius;
                    if (Vector3.DistanceSquared(sticker.Place, middle) < far * far) Draw(gl, surface, sticker, region);
                }
            }
        }
        gl.Disable(EnableCap.Blend);
        gl.BindVertexArray(0);
        bool hadOldLevels = texture.OnCard!.HasOldLevels;
        End(texture);
        if (radius > 0) texture.OnCard.HasOldLevels = hadOldLevels;
    }

    /// <summary>After many changes to its parts, all of it is seen from afar as well.</summary>
    public void Finish(RenderTexture texture) => texture.OnCard?.HasOldLevels = true;

    static void BlendOver(GL gl)
    {
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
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
}
