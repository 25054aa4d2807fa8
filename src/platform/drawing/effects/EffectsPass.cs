using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>Draws smoke, sparks, lines, marks and flares over the finished scene.</summary>
sealed unsafe class EffectsPass(Gpu gpu)
{
    const int Fields = 7;
    static readonly uint depth = Shader.UnitOf("picture");
    static readonly int size = Unsafe.SizeOf<Quad>();

    readonly Shader?[] shaders = new Shader?[4];
    readonly QuadList quads = new(), flares = new();
    readonly Shapes calculated = new();
    GpuTexture? shapes;
    uint layout, buffer;
    int rehearsed;

    /// <summary>In the last view.</summary>
    public int Triangles { get; private set; }

    public void Draw(Drawing drawing, Camera camera, Film film, Foreground? foreground)
    {
        ViewPoint view = camera.View;
        var axes = ViewAxes.Of(camera.Transform);
        float pixel = 2 * camera.Spread / film.Whole.Height;
        quads.Begin(axes, view.ToClip, pixel, foreground);
        flares.Begin(axes, view.ToClip, pixel);
        foreach (Effect effect in drawing.Effects)
            if (!effect.Dozes && camera.Sees.Has(effect.Object.Layer))
                effect.Show(effect is LensFlare ? flares : quads);
        Triangles = (quads.Count + flares.Count) * 2;
        if (Triangles > 0) DrawBoth(film, camera);
    }

    /// <summary>
    /// Draws one of each that nobody sees. The driver makes the shaders of people and glass anew once there has been an effect,
    /// so it had better be there before them. One in each call; false when there is none left.
    /// </summary>
    public bool Rehearse(Film film, Camera camera)
    {
        if (rehearsed == 2) return false;
        foreach (QuadList list in (QuadList[])[quads, flares]) list.Begin(ViewAxes.Of(camera.Transform), camera.View.ToClip, 1);
        (rehearsed++ == 0 ? quads : flares).Add(camera.Transform.Position) = default;
        DrawBoth(film, camera);
        return true;
    }

    void DrawBoth(Film film, Camera camera)
    {
        Prepare(film);
        bool isSoft = !film.Quality.IsPlain;
        if (!isSoft) gpu.Textures.ShowNumbers(true);
        if (quads.Count > 0) DrawQuads(film, camera, isSoft);
        if (flares.Count > 0) DrawFlares(film, camera);
        if (!isSoft) gpu.Textures.ShowNumbers(false);
        gpu.Gl.Disable(EnableCap.Blend);
        gpu.Gl.DepthMask(true);
    }

    void Prepare(Film film)
    {
        GL gl = gpu.Gl;
        shapes ??= calculated.Make(gpu);
        if (layout == 0) (layout, buffer) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(layout);
        gl.Disable(EnableCap.CullFace);
        gl.DepthMask(false);
        gl.Enable(EnableCap.Blend);
        // Finished pictures keep their brightness in the opacity.
        bool isFinished = film.Quality.IsPlain;
        gl.BlendFuncSeparate(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.Zero, isFinished ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
    }

    void DrawQuads(Film film, Camera camera, bool isSoft)
    {
        quads.Sort();
        // What reads the depth cannot have it tested at the same time; without a card the test is far cheaper.
        (isSoft ? film.Open : film.Scene).Begin();
        if (isSoft) gpu.Textures.Bind(depth, TextureTarget.Texture2D, film.Scene.Depth);
        else gpu.Gl.Enable(EnableCap.DepthTest);

        Use(isSoft ? 0 : 1, "quads.glsl", isSoft ? "SOFT" : "DISPLAY", camera);
        Upload(quads);
        for (int first = 0; first < quads.Count;)
        {
            int count = quads.RunFrom(first, out Texture? picture);
            DrawRun(first, count, picture);
            first += count;
        }
        gpu.Gl.Disable(EnableCap.DepthTest);
    }

    void DrawFlares(Film film, Camera camera)
    {
        flares.Sort();
        film.Open.Begin();
        gpu.Gl.Disable(EnableCap.DepthTest);
        gpu.Textures.Bind(depth, TextureTarget.Texture2D, film.Scene.Depth);
        Use(film.Quality.IsPlain ? 3 : 2, "flares.glsl", film.Quality.IsPlain ? "DISPLAY" : "LIGHT", camera);
        Upload(flares);
        DrawRun(0, flares.Count, null);
    }

    void Use(int place, string file, string way, Camera camera) =>
        (shaders[place] ??= new Shader(gpu.Gl, file, way)).Use().Set("range", new Vector4(camera.Near, camera.Far, camera.OrthographicSize, camera.FreeOfSmoke));

    void Upload(QuadList list)
    {
        gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        // A new store each time: the card may still read the last one.
        fixed (Quad* start = list.Sorted) gpu.Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(list.Count * size), start, BufferUsageARB.StreamDraw);
    }

    void DrawRun(int first, int count, Texture? picture)
    {
        if (picture == null) gpu.Textures.Bind(TextureBinder.ColorMap, TextureTarget.Texture2D, shapes!.Name);
        else gpu.Textures.Bind(TextureBinder.ColorMap, picture);
        for (uint field = 0; field < Fields; field++)
        {
            gpu.Gl.EnableVertexAttribArray(field);
            gpu.Gl.VertexAttribPointer(field, 4, VertexAttribPointerType.Float, false, (uint)size, (void*)(first * size + field * 16));
            gpu.Gl.VertexAttribDivisor(field, 1);
        }
        gpu.Gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)count);
    }
}
