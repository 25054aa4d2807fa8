using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What the mirrors of a car show, in one picture for all of them: what lies behind the one that is nearest to the eye. It is
/// only drawn while somebody looks into one, and not in every frame, since it is small and things behind move little; plain ones
/// get half of it in one frame and half in the next. Mirrors outside also show the side of their car, which is drawn alone and
/// still more seldom: to its mirror it never moves.
/// </summary>
sealed class RearPass(Gpu gpu, ScenePass scene, FrameBlock block)
{
    const float Height = 19, Aspect = 2.8f, Near = 0.1f, Far = 1200;

    // The car itself would be all that one sees.
    const float OwnCar = 4.2f;

    // Without a card, what would be a dot or two in so small a picture is left out.
    const float PlainZoom = 0.5f;

    // Shapes are no finer than for so many rows: who drives only looks into it in passing.
    const float FinestRows = 80;

    // In radians: so far those outside are turned to their car, that it fills a third of them.
    const float Inwards = 0.075f;
    const int FramesOfSides = 4;

    // A whole side of a car counts as near as its nearest point. Without a card that would be most of what a frame draws, and so many times coarser it still looks smooth.
    const float CoarseSide = 3;

    static readonly Matrix4x4 projection = ViewPoint.Perspective(Height, Aspect, Near, Far);

    readonly Skyline skyline = new();
    readonly Target?[] sides = new Target?[2];
    readonly MeshView?[] outside = new MeshView?[2];
    readonly long[] sidesDrawn = new long[2];
    Target? picture, next;
    ViewPoint view;
    MeshView? glass;
    long last, lastOfAny, halfSince;

    /// <summary>Null while nobody looks into a mirror.</summary>
    public RearPicture? Draw(Drawing drawing, in Sight sight, Film film, ref FrameValues values)
    {
        if (glass == null) return null;
        ViewPoint behind = Behind(glass.ToWorld);
        bool isNew = Renew(ref picture, film) || last == 0;
        if (halfSince > 0 && !isNew)
        {
            // In a frame that is long already the other half waits for the next one.
            if (!drawing.IsLate && !drawing.IsLaden || drawing.Frame > halfSince + 1)
            {
                DrawBehind(next!, (true, halfSince), drawing, sight, film, ref values);
                (picture, next) = (next!, picture);
                (halfSince, lastOfAny) = (0, drawing.Frame);
            }
        }
        else if (IsTurn(drawing, isNew, film.Quality.FramesOfMirrors, ref last))
        {
            view = behind;
            // Whoever looks up sees a whole one at once.
            bool isWhole = isNew || !film.Quality.IsPlain || drawing.IsHidden;
            if (!isWhole) Renew(ref next, film);
            halfSince = isWhole ? 0 : drawing.Frame;
            DrawBehind(isWhole ? picture : next!, isWhole ? null : (false, halfSince), drawing, sight, film, ref values);
        }
        OwnSide left = DrawSide(drawing, sight, film, ref values, 0), right = DrawSide(drawing, sight, film, ref values, 1);
        gpu.Textures.Bind(TextureBinder.Picture, TextureTarget.Texture2D, picture.Color);
        return new RearPicture(behind.AroundToClip, behind.Forward, left, right, picture);
    }

    void DrawBehind(Target into, (bool IsSecond, long Since)? half, Drawing drawing, in Sight sight, Film film, ref FrameValues values)
    {
        values.See(view, into.Width, into.Height);
        block.Write(values);
        into.Begin();
        scene.Draw(drawing, sight with
        {
            View = view,
            Half = half,
            IsPlayers = false,
            Walls = Walls.Of(drawing, view),
            Skyline = skyline.SeenFrom(view.Position, view.Forward, drawing.SightBlockers),
            Foreground = null,
            Zoom = film.Quality.IsPlain ? PlainZoom : 1,
            Pixel = 2 * MathF.Tan(Height * MathF.PI / 360) / MathF.Min(into.Height, FinestRows),
            IsTiny = film.Quality.IsPlain,
            Clearance = OwnCar,
            Samples = GridOf(into, view),
        }, film.SwitchesFor(values), withSky: half?.IsSecond != false);
    }

    OwnSide DrawSide(Drawing drawing, in Sight sight, Film film, ref FrameValues values, int side)
    {
        if (outside[side] is not { IsRunning: true, Mesh: { } mesh } mirror) return default;
        ViewPoint along = Behind(mirror.ToWorld, Vector3.Transform(mesh.MiddleOfMirror, mirror.ToWorld), side == 0 ? -Inwards : Inwards);
        bool isNew = Renew(ref sides[side], film);
        Target picture = sides[side]!;
        if (IsTurn(drawing, isNew, film.Quality.FramesOfMirrors * FramesOfSides, ref sidesDrawn[side]))
        {
            values.See(along, picture.Width, picture.Height);
            block.Write(values);
            picture.Begin();
            scene.Draw(drawing, sight with { View = along, IsPlayers = false, Walls = Walls.Of(drawing, along), Skyline = null, Foreground = null, Zoom = 1, Pixel = 2 * MathF.Tan(Height * MathF.PI / 360) / picture.Height * (film.Quality.IsPlain ? CoarseSide : 1), IsTiny = film.Quality.IsPlain, OwnCar = OwnCar, Samples = GridOf(picture, along) }, film.SwitchesFor(values), withSky: false);
        }
        return new OwnSide(along.AroundToClip, along.Forward, picture);
    }

    static SampleGrid GridOf(Target into, in ViewPoint view) => new(view, new TargetView(0, 0, into.Width, into.Height));

    /// <summary>One picture in a frame: where all three fell into the same one, driving would stutter twice a second. It waits for a while when the frame is long already, or has drawn the shadows of what rests.</summary>
    bool IsTurn(Drawing drawing, bool isNew, int frames, ref long drawn)
    {
        if (!isNew && (drawing.Frame - drawn < (drawing.IsLate || drawing.IsLaden ? frames * 2 : frames) || lastOfAny == drawing.Frame)) return false;
        drawn = lastOfAny = drawing.Frame;
        return true;
    }

    /// <summary>Blank mirrors, for making what shows them before somebody looks into one.</summary>
    public RearPicture Rehearse(Film film)
    {
        Renew(ref picture, film);
        gpu.Textures.Bind(TextureBinder.Picture, TextureTarget.Texture2D, picture.Color);
        return new RearPicture(Matrix4x4.Identity, Vector3.UnitZ, default, default, picture);
    }

    /// <summary>True when it had to be made.</summary>
    bool Renew([NotNull] ref Target? target, Film film)
    {
        int height = film.Quality.MirrorHeight;
        if (target?.Height == height) return false;
        target?.Dispose();
        target = new Target(gpu, (int)(height * Aspect), height, film.Quality.IsPlain ? InternalFormat.Rgba8 : InternalFormat.R11fG11fB10f, InternalFormat.DepthComponent32f);
        return true;
    }

    /// <summary>The mirror that the last picture showed near by, if it did.</summary>
    public void Notice(MeshView? seen, ReadOnlySpan<MeshView?> seenOutside)
    {
        seenOutside.CopyTo(outside);
        // Whoever looks up again must not see what was behind him then.
        if (glass == null) (last, halfSince) = (0, 0);
        glass = seen;
    }

    static ViewPoint Behind(in Matrix4x4 glass) => Behind(glass, glass.Translation, 0);

    static ViewPoint Behind(in Matrix4x4 glass, Vector3 place, float turned)
    {
        Vector3 up = Vector3.Normalize(new Vector3(glass.M21, glass.M22, glass.M23)), ahead = -Vector3.Normalize(new Vector3(glass.M31, glass.M32, glass.M33));
        ahead = Vector3.Transform(ahead, Quaternion.CreateFromAxisAngle(up, turned));
        return ViewPoint.Along(place, Vector3.Cross(up, ahead), up, ahead, projection);
    }
}

/// <summary>A side of the car one sits in, as its mirror sees it: all that is there has some depth.</summary>
readonly record struct OwnSide(Matrix4x4 ToClip, Vector3 Middle, Target? Picture);

/// <summary>How directions lead to places on the picture, and which way is its middle.</summary>
readonly record struct RearPicture(Matrix4x4 ToClip, Vector3 Middle, OwnSide Left, OwnSide Right, Target Picture);
