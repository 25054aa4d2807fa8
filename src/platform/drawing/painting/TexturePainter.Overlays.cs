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

    /// <summary>Draws anew what a skin wears within a ball: these overlays, later ones on top. Without a radius, all of it.</summary>
    public void Stick(RenderTexture texture, Skin skin, ReadOnlySpan<Overlay> overlays, Vector3 middle = default, float radius = 0)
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
            foreach (ref readonly Overlay overlay in overlays)
            {
                surface.Choose(gl, new Vector4(overlay.Place, 1 / overlay.Reach));
                Draw(gl, surface, overlay, region);
            }
        }
        else
        {
            surface.Choose(gl, new Vector4(middle, 1 / radius));
            for (int level = 0; level < QuickLevels; level++)
            {
                if (level > 0)
                {
                    gpu.EndWork();
                    gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.OnCard!.Name, level);
                    gl.Viewport(0, 0, (uint)(texture.Width >> level), (uint)(texture.Height >> level));
                }
                gl.Disable(EnableCap.Blend);
                Draw(gl, surface, default, region);
                BlendOver(gl);
                foreach (ref readonly Overlay overlay in overlays)
                {
                    float far = overlay.Reach + radius;
                    if (Vector3.DistanceSquared(overlay.Place, middle) < far * far) Draw(gl, surface, overlay, region);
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
    public void Finish(RenderTexture texture) => texture.OnCard?.RenewLevels();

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
    void Draw(GL gl, UnwrappedMesh surface, in Overlay overlay, Vector4 region)
    {
        gpu!.Textures.Bind(TextureBinder.Picture, overlay.Picture);
        Vector3 up = overlay.Up, right = Vector3.Cross(overlay.Normal, up);
        Vector2 size = overlay.Picture == null ? Vector2.One : overlay.Size;
        Shader stick = Use("stick");
        stick.Set("region", region);
        stick.Set("middle", new Vector4(overlay.Place, 0));
        stick.Set("normal", new Vector4(overlay.Normal, 0));
        stick.Set("toRight", new Vector4(right / size.X, 0));
        stick.Set("toUp", new Vector4(up / size.Y, 0));
        stick.Set("tint", overlay.Picture == null ? default : InLight(overlay.Tint));
        stick.Set("glow", overlay.Picture == null ? default : InLight(overlay.Glow));
        stick.Set("rim", new Vector4(new Vector2(overlay.GlowWidth) / size, overlay.Shine, 0));
        surface.DrawChosen(gl);
    }
}
