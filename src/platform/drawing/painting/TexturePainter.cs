using System.Numerics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// Draws into a <see cref="RenderTexture"/> at once, at any time between two pictures. Places are texture coordinates, as
/// a ray's <see cref="Hit"/> tells them. Without a window nothing is drawn, and nothing counts as covered.
/// </summary>
public sealed unsafe partial class TexturePainter
{
    readonly Dictionary<string, Shader> shaders = [];
    readonly int[] window = new int[4];
    Gpu? gpu;
    uint framebuffer;
    RenderTexture? overlap;

    internal void Open(Gpu card) => gpu = card;

    public void Clear(RenderTexture texture, Color color)
    {
        if (!Begin(texture)) return;
        Vector4 light = InLight(color);
        gpu!.Gl.ClearBuffer(BufferKind.Color, 0, (float*)&light);
        End(texture);
    }

    /// <summary>Stretches it to fit. The tint is multiplied with all of it, opacity too.</summary>
    public void Copy(Texture? from, RenderTexture to, Color? tint = null) => Draw(to, "copy", InLight(tint ?? Color.White), from);

    /// <summary>
    /// Fills the texture with what a shader makes of one or two others: a file of that name beside copy.glsl. There, colours
    /// are light. A missing picture is white. What one setting does not hold goes into "more" and "motion".
    /// </summary>
    public void Draw(RenderTexture texture, string shader, Vector4 settings, Texture? from, Texture? second = null, Vector4 more = default, Vector4 motion = default)
    {
        if (from == texture || second == texture) throw new ArgumentException("A texture cannot be drawn into itself; copy it first.");
        if (!Begin(texture)) return;
        gpu!.Textures.Bind(TextureBinder.Picture, from);
        gpu.Textures.Bind(TextureBinder.Second, second);
        Shader wanted = Use(shader);
        wanted.Set("settings", settings);
        wanted.Set("more", more);
        wanted.Set("motion", motion);
        gpu.DrawOverAll();
        End(texture);
    }

    /// <summary>A round dab. The radius is a share of the texture's width; softness 0 has a sharp rim, 1 fades from the middle on.</summary>
    public void Paint(RenderTexture texture, Vector2 place, float radius, Color color, float softness = 0.5f)
    {
        if (radius <= 0 || !Begin(texture)) return;
        place -= new Vector2(MathF.Floor(place.X), MathF.Floor(place.Y)); // pictures lie side by side
        Vector2 reach = new(radius, radius * texture.Width / texture.Height);
        Vector2 from = Vector2.Max((place - reach) * texture.Size, Vector2.Zero), to = Vector2.Min((place + reach) * texture.Size + Vector2.One, texture.Size);

        GL gl = gpu!.Gl;
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor((int)from.X, (int)from.Y, (uint)(to.X - (int)from.X), (uint)(to.Y - (int)from.Y));
        gl.Enable(EnableCap.Blend);
        gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        Shader dab = Use("dab");
        dab.Set("dab", new Vector4(place, 1 / reach.X, 1 / reach.Y));
        dab.Set("color", InLight(color));
        dab.Set("softness", Math.Clamp(softness, 0.001f, 1));
        gpu.DrawOverAll();
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.ScissorTest);
        End(texture);
    }

    /// <summary>Fills what a slot of a mesh shows of the texture: the mask of a part that shares its picture with others.</summary>
    public void Fill(RenderTexture texture, Mesh mesh, int slot, Color color)
    {
        if (!Begin(texture)) return;
        gpu!.Textures.Bind(TextureBinder.Picture, (Texture?)null);
        DrawWorn(mesh, mesh.Slots[slot].Name, default, InLight(color));
        End(texture);
    }

    /// <summary>Colours what a cloud reaches of a thing. Colours are stored as a <see cref="MaterialChange.FreshMap"/> wants them.</summary>
    public void Spray(RenderTexture texture, MeshView thing, string slot, in Cloud cloud, Color color)
    {
        Vector4 light = InLight(color);
        Spray(texture, thing, slot, cloud, new Vector4(light.X, light.Y, light.Z, 1) * light.W, BlendEquationModeEXT.FuncAdd);
    }

    /// <summary>Piles up what a <see cref="MaterialChange.FreshHeight"/> shows, 0 to 1. What is higher already stays.</summary>
    public void Raise(RenderTexture texture, MeshView thing, string slot, in Cloud cloud, float height) =>
        Spray(texture, thing, slot, cloud, new Vector4(height), BlendEquationModeEXT.Max);

    void Spray(RenderTexture texture, MeshView thing, string slot, in Cloud cloud, Vector4 color, BlendEquationModeEXT blending)
    {
        if (cloud.Radius <= 0 || thing.Mesh is not { } mesh || !Begin(texture)) return;
        GL gl = gpu!.Gl;
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.BlendEquation(blending);
        gpu.Textures.Bind(TextureBinder.Picture, cloud.Shape);
        Transform at = thing.Transform;
        Shader fill = Use("fill");
        fill.Set("right", new Vector4(at.DirectionToLocal(cloud.Right), 0));
        fill.Set("up", new Vector4(at.DirectionToLocal(cloud.Up), 0));
        DrawWorn(mesh, slot, new Vector4(at.PointToLocal(cloud.Place), at.WorldScale.X / cloud.Radius), color, new Vector2(cloud.Grain, at.WorldScale.X / cloud.GrainSize));
        gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        gl.Disable(EnableCap.Blend);
        End(texture);
    }

    /// <summary>
    /// How opaque a texture is on average, 0 to 1: the share that has been painted since it was cleared with a colour of no
    /// opacity. With a mask, only where that is opaque. Waits for the graphics card: ask a few times a second at most.
    /// </summary>
    public float Coverage(RenderTexture texture, RenderTexture? mask = null)
    {
        if (mask == null) return texture.OnCard?.MeanOpacity(texture.Width, texture.Height) ?? 0;
        float whole = Coverage(mask);
        if (whole == 0) return 0;
        if (overlap?.Size != texture.Size) overlap = new RenderTexture { Width = texture.Width, Height = texture.Height };
        Draw(overlap, "overlap", default, texture, mask);
        return MathF.Min(Coverage(overlap) / whole, 1);
    }

    /// <summary>The triangles of a slot, where they lie in the picture. Without a size, the cloud is everywhere.</summary>
    void DrawWorn(Mesh mesh, string slot, Vector4 cloud, Vector4 color, Vector2 grain = default)
    {
        Shader fill = Use("fill");
        fill.Set("cloud", cloud);
        fill.Set("color", color);
        fill.Set("grain", new Vector4(grain, 0, 0));
        UnwrappedMesh.Draw(gpu!, mesh, slot, cloud);
    }

    static Vector4 InLight(Color color) => new(Light.Of(color), color.A);

    Shader Use(string name) => (shaders.TryGetValue(name, out Shader? known) ? known : shaders[name] = new Shader(gpu!.Gl, $"{name}.glsl")).Use();

    bool Begin(RenderTexture texture)
    {
        if (gpu == null) return false;
        GL gl = gpu.Gl;
        gpu.Textures.Forget();
        texture.OnCard ??= GpuTexture.Empty(gpu, texture);
        gl.GetInteger(GetPName.Viewport, window);
        if (framebuffer == 0) framebuffer = gl.GenFramebuffer();
        gpu.DrawInto(framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.OnCard.Name, 0);
        gl.Viewport(0, 0, (uint)texture.Width, (uint)texture.Height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.FramebufferSrgb); // colours mix as light does
        return true;
    }

    void End(RenderTexture texture)
    {
        GL gl = gpu!.Gl;
        texture.OnCard!.HasOldLevels = true;
        gl.Disable(EnableCap.FramebufferSrgb);
        gpu.DrawInto(0);
        gl.Viewport(window[0], window[1], (uint)window[2], (uint)window[3]);
    }
}
