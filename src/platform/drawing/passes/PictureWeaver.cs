using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// For machines without a card: there only a quarter of all pixels of a picture is drawn, others in each frame. What lies between
/// comes from the last picture, from where it was in that. Whoever stands still sees all of it.
/// </summary>
sealed unsafe partial class PictureWeaver(Gpu gpu) : IDisposable
{
    /// <summary>So many may be asked for at once, of this thread.</summary>
    public const int MostRows = 48;

    const int AtOnce = 8, Margin = 2 * AtOnce;

    // In metres. After a jump the last picture tells nothing.
    const float FarthestStep = 6, LongStep = 0.1f;

    // Sum over the colours of what is drawn, against what the last picture had there: from here on what lies between is not trusted either.
    const byte Changed = 90, Doubt = 84;

    // Before a still eye only what moves or is lit anew differs at all, so there an eighth of that is enough: or a wheel that turns leaves dots.
    const int Keenness = 3;

    // Depths lie beside the colours, as 16 steps for each doubling: what lay so much nearer has gone.
    const int FirstDepth = 115 << 23, DepthStep = 19, Slack = 3;

    // Places between two pixels, and how far from its own each may have been.
    const int Parts = 64;
    const float FarthestWay = 500;

    readonly List<nint> rooms = [];
    int width, height, columns, rows, turn, odd, oddRow, steady;
    uint* picture, before;
    ViewPoint view;
    Camera? camera;
    Matrix4x4 toBefore;
    bool isNew, isStill, isRushing;

    /// <summary>For this thread, and for who helps it with the upper part.</summary>
    public Rows Here { get; private set; } = null!;
    public Rows Beside { get; private set; } = null!;

    public static bool IsPossible(GL gl) => EdgeSmoothing.IsPossible && Fma.IsSupported && gl.IsExtensionPresent("GL_ARB_viewport_array");

    /// <summary>Chooses what the next picture shows.</summary>
    /// <param name="companions">As <see cref="Drawing.Companions"/>.</param>
    /// <param name="held">As <see cref="Drawing.Carried"/>.</param>
    public void Begin(Camera camera, in ViewPoint view, Film film, List<(Transform At, Bounds Reach)> companions, List<MeshView> people, Transform? held)
    {
        if ((film.Whole.Width, film.Whole.Height) != (width, height)) Resize(film);
        turn = (turn + 1) % 4;
        // Lines that lie are more common than those that stand, so rows take turns faster.
        (odd, oddRow) = (turn / 2, turn % 2);
        film.Scene.View = film.Open.View = film.Shapes.View = new TargetView(0.25f - odd * 0.5f, 0.25f - oddRow * 0.5f, width * 0.5f, height * 0.5f);
        float step = Vector3.Distance(view.Position, this.view.Position);
        isNew = this.camera != camera || step > FarthestStep;
        isRushing = step > LongStep;
        // Whoever stands by the road sees others pass, and their edges would fray.
        bool rests = view == this.view;
        FindFigures(people, companions, view);
        isStill = rests && !HasMoved(companions, view) && !HaveFiguresMoved(view);
        Matrix4x4 around = isStill ? default : FromPixel(view);
        if (!isStill)
        {
            toBefore = around * Matrix4x4.CreateTranslation(view.Position - this.view.Position) * this.view.AroundToClip * ToPixel;
            // Against the sky its edges would stay as well, and be seen while one drives.
            steady = isRushing || rests ? 0 : Math.Min(StepsWithin(toBefore), NearestSteady);
        }
        Follow(companions, view, around);
        Follow(held, view, around);
        FollowFigures(view, around);
        (this.camera, this.view) = (camera, view);
        uint* last = picture;
        picture = before;
        before = last;
        Here.Begin();
        Beside.Begin();
    }

    public void Dispose()
    {
        foreach (nint room in rooms) NativeMemory.Free((void*)room);
        rooms.Clear();
    }

    void Resize(Film film)
    {
        Dispose();
        (width, height, columns, rows, camera) = (film.Whole.Width, film.Whole.Height, film.Scene.Width, film.Scene.Height, null);
        picture = Room(width * height);
        before = Room(width * height);
        (Here = new Rows(this, gpu)).MakeRoom(MostRows);
        (Beside = new Rows(this, gpu)).MakeRoom(rows);
    }

    /// <summary>Many pixels at once reach past the last one, and neighbours before the first.</summary>
    uint* Room(int pixels)
    {
        void* room = NativeMemory.AllocZeroed((nuint)(pixels + 2 * Margin), sizeof(uint));
        rooms.Add((nint)room);
        return (uint*)room + Margin;
    }

    Matrix4x4 ToPixel => new(width / 2f, 0, 0, 0, 0, height / 2f, 0, 0, 0, 0, 1, 0, (width - 1) / 2f, (height - 1) / 2f, 0, 1);

    /// <summary>From a pixel and its depth to what lies there, as seen from the eye, before its perspective.</summary>
    Matrix4x4 FromPixel(in ViewPoint now)
    {
        Matrix4x4.Invert(now.AroundToClip, out Matrix4x4 fromClip);
        return new Matrix4x4(2f / width, 0, 0, 0, 0, 2f / height, 0, 0, 0, 0, 1, 0, 1f / width - 1, 1f / height - 1, 0, 1) * fromClip;
    }

    /// <summary>How near things may be that hardly move against what lies far behind them: those have uncovered nothing, and thin ones among them stay whole.</summary>
    int StepsWithin(in Matrix4x4 way)
    {
        const float Pixels = 2;
        float most = 0;
        for (int corner = 0; corner < 4; corner++)
        {
            Vector4 far = Vector4.Transform(new Vector4((corner & 1) * width, (corner >> 1) * height, 0, 1), way), nearer = new(way.M31, way.M32, way.M33, way.M34);
            Vector2 aside = new Vector2(nearer.X - far.X / far.W * nearer.W, nearer.Y - far.Y / far.W * nearer.W) / far.W;
            most = MathF.Max(most, aside.Length());
        }
        return Math.Clamp(BitConverter.SingleToInt32Bits(Pixels / most) - FirstDepth, 0, int.MaxValue) >> DepthStep;
    }
}
