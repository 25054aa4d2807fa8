/*
 * Computes one bitmap of four by four cells, whose numbers are the values of QuadShape. The work
 * starts on the thread pool as soon as a Shapes is constructed, and Make waits for it before it
 * builds the texture. Calculate walks the pixels and asks Pixel for the brightness and opacity of
 * each. Make disposes of the bitmap, so call it once for each instance.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>Calculates the picture with all shapes, beside the start: white where they are dense, and their opacity.</summary>
sealed class Shapes
{
    const int Cell = 128, Size = Cell * QuadShapes.Columns;

    readonly Task<(SKBitmap Picture, SmallerSizes Smaller)> calculated = Task.Run(Calculate);

    public GpuTexture Make(Gpu gpu)
    {
        using SKBitmap picture = calculated.Result.Picture;
        return GpuTexture.Of(gpu, picture, isColor: true, smaller: calculated.Result.Smaller);
    }

    static (SKBitmap, SmallerSizes) Calculate()
    {
        var bitmap = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        nint start = bitmap.GetPixels();
        // Rows run in parallel without a lock, because each writes its own bytes only. The loop
        // returns when all are done, so the smaller sizes are made from a full picture.
        Parallel.For(0, Size, y =>
        {
            for (int x = 0; x < Size; x++)
            {
                // The same count as in QuadShapes.Cell: x 300, y 130 gives 1 * 4 + 2 = 6, the Dot.
                int place = y / Cell * QuadShapes.Columns + x / Cell;
                Vector2 at = new Vector2(x % Cell + 0.5f, y % Cell + 0.5f) / Cell * 2 - Vector2.One;
                (float bright, float opacity) = Pixel(place, at, new Vector2(x % Cell, y % Cell));
                int light = Byte(bright);
                // Red is the lowest byte and opacity the highest. Brightness is not multiplied by
                // opacity, as the bitmap is Unpremul.
                Marshal.WriteInt32(start, (y * Size + x) * 4, light | light << 8 | light << 16 | Byte(opacity) << 24);
            }
        });
        return (bitmap, new SmallerSizes(bitmap, isColor: true));

        static int Byte(float share) => (int)(Math.Clamp(share, 0, 1) * 255);
    }

    /// <summary>From -1 to 1 across the cell; y grows from beginning to end.</summary>
    static (float Bright, float Opacity) Pixel(int place, Vector2 at, Vector2 pixel)
    {
        // Fades to nothing at a distance of one, so that shapes multiplied by it stay clear of
        // their cell's edges.
        float r = at.Length(), rim = 1 - Step(0.82f, 1, r);
        switch ((QuadShape)place)
        {
            case < QuadShape.Flame:
                float clouds = Clouds(pixel * 3, place * 7), fine = Clouds(pixel * 7, place * 7 + 3);
                // Dense clouds push the edge outwards and thin ones pull it in, which frays the
                // outline.
                return (0.72f + 0.5f * (fine - 0.4f), rim * Step(1.02f, 0.15f, r + (0.52f - clouds) * 1.5f) * (0.55f + 0.6f * fine));
            case < QuadShape.Dot:
                // Widest where rise to the power of 0.62 is a half, at about a third of the way.
                // At both ends the width nears zero, hence the least divisor below.
                float rise = (at.Y + 1) / 2, wide = 0.75f * MathF.Sqrt(MathF.Sin(MathF.PI * MathF.Pow(rise, 0.62f)));
                float edge = MathF.Abs(at.X + (Clouds(pixel * 4, place) - 0.5f) * 0.9f * rise) / MathF.Max(wide, 0.01f);
                return (1, Step(1, 0.25f, edge) * Step(1, 0.7f, rise) * Step(0, 0.06f, rise) * rim);
            case QuadShape.Dot: return (1, MathF.Exp(-4.5f * r * r) * rim);
            case QuadShape.Spark: return (1, MathF.Exp(-18 * at.X * at.X) * Step(1, 0.35f, MathF.Abs(at.Y)));
            case QuadShape.Drop: return (0.75f + 0.25f * Step(0.5f, 0, (at - new Vector2(-0.3f, 0.35f)).Length()), Step(0.92f, 0.72f, r) * (0.4f + 0.6f * r * r));
            case QuadShape.Ring: return (1, MathF.Exp(-MathF.Pow((r - 0.72f) / 0.09f, 2)));
            case QuadShape.Star:
                float rays = MathF.Exp(-26 * MathF.Abs(at.X)) + MathF.Exp(-26 * MathF.Abs(at.Y)) + 0.4f * (MathF.Exp(-30 * MathF.Abs(at.X - at.Y)) + MathF.Exp(-30 * MathF.Abs(at.X + at.Y)));
                return (1, Math.Clamp(rays * MathF.Pow(MathF.Max(1 - r, 0), 1.6f) + MathF.Exp(-40 * r * r), 0, 1));
            case QuadShape.Grit: return (0.8f, Step(0.55f, 0.8f, Clouds(pixel * 9, 41) + 0.25f - 0.4f * r) * rim);
            case QuadShape.Line: return (1, Step(1, 0.55f, MathF.Abs(at.X)));
            case QuadShape.Tread:
                // The same all along: what changed would repeat with each piece, like rungs.
                float bands = 0.88f + 0.12f * MathF.Cos(at.X * 21), worn = 0.75f + 0.4f * (Clouds(new Vector2(pixel.X * 5, 0), 23) - 0.4f);
                return (0.5f, Step(1, 0.55f, MathF.Abs(at.X)) * bands * Math.Clamp(worn, 0, 1));
            case QuadShape.Hexagon:
                Vector2 side = Vector2.Abs(at);
                // Equal values of this lie on a hexagon with flat sides above and below; folding
                // by Abs leaves just two directions to test.
                float far = MathF.Max(side.X * 0.866f + side.Y * 0.5f, side.Y);
                return (1, Step(0.8f, 0.74f, far) * (0.45f + 0.55f * Step(0.35f, 0.78f, far)));
            case QuadShape.Halo: return (1, (MathF.Pow(MathF.Max(1 - r, 0), 2.2f) * 0.8f + MathF.Exp(-60 * r * r) * 0.6f) * rim);
            default: return (0, 0);
        }
    }

    /// <summary>
    /// The remainder wraps the scaled pixel into the table; it needs coordinates that are not
    /// negative.
    /// </summary>
    static float Clouds(Vector2 pixel, int seed) => Unevenness.Clouds((int)pixel.X % Unevenness.Size, (int)pixel.Y % Unevenness.Size, seed);

    /// <summary>Rises smoothly from 0 to 1 between both; falls when they are the other way round.</summary>
    static float Step(float from, float to, float value)
    {
        // With the ends reversed both differences change sign: Step(1, 0.55, 0.775) gives -0.225 /
        // -0.45 = 0.5. Equal ends would divide by zero.
        float share = Math.Clamp((value - from) / (to - from), 0, 1);
        return share * share * (3 - 2 * share);
    }
}
