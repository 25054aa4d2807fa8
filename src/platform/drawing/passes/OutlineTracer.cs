using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What outline.glsl does, for machines without a card and for all shapes at once: each is one bit in the pixels it covers, so they
/// may lie over each other, and only pixels beside another bit get a closer look.
/// </summary>
sealed unsafe class OutlineTracer : IDisposable
{
    const int MostShapes = 31, AtOnce = 8;

    /// <summary>The last bit: where the player holds something before his eyes, nothing is painted.</summary>
    const uint Hands = 1u << 31;
    public static readonly Vector4 OfHands = ColorOf(Hands);

    // In pixels: what shows no more of itself than that, through a hole or a gap, gets no line.
    const int Speck = 3;

    // Between two rows, so that a line does not see the far end of the next one.
    const int Margin = 16 + 2 * Speck;

    readonly List<(uint Color, float Width)> shapes = new(MostShapes);
    readonly List<(int Step, float Distance)> near = [];
    uint* room, bits;
    int width, height, left, right, bottom, top;
    float widest;

    int Row => width + Margin;

    public void Begin() => shapes.Clear();

    /// <summary>Returns the color to draw the shape with.</summary>
    public Vector4 Add(Color color, float width)
    {
        Vector4 bytes = Vector4.Clamp(color.ToVector(), Vector4.Zero, Vector4.One) * byte.MaxValue;
        (uint, float) shape = (255u << 24 | (uint)bytes.X << 16 | (uint)bytes.Y << 8 | (uint)bytes.Z, MathF.Min(width, Margin / 2 - Speck - 1));
        int place = shapes.Count;
        // So many are hardly ever seen at once; then some that look alike share a line where they meet.
        if (place == MostShapes) place = Math.Max(shapes.LastIndexOf(shape), 0);
        else shapes.Add(shape);
        return ColorOf(1u << place);
    }

    /// <summary>Takes the shapes from the card. The place holds all of them and their lines.</summary>
    public void Read(Gpu gpu, Film film, in Area place)
    {
        if ((film.Whole.Width, film.Whole.Height) != (width, height)) Resize(film.Whole.Width, film.Whole.Height);
        (left, right) = (Math.Max((int)place.Min.X, 0), Math.Min((int)place.Max.X + 1, width));
        (bottom, top) = (Math.Max((int)place.Min.Y, 0), Math.Min((int)place.Max.Y + 1, height));
        float widest = 0;
        foreach ((_, float one) in shapes) widest = MathF.Max(widest, one);
        if (widest != this.widest) LookAround(widest);
        int first = Math.Max(bottom - Margin / 2, 0), end = Math.Min(top + Margin / 2, height);
        if (film.Weaver is { } weaver)
        {
            for (int row = first; row < end; row += PictureWeaver.MostRows) weaver.Here.ReadShapes(row, Math.Min(row + PictureWeaver.MostRows, end), bits, Row);
            return;
        }
        gpu.Gl.PixelStore(PixelStoreParameter.PackRowLength, Row);
        gpu.Gl.ReadPixels(0, first, (uint)width, (uint)(end - first), Target.Order, PixelType.UnsignedByte, bits + first * Row);
        gpu.Gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
    }

    /// <summary>Paints the lines into these rows of a picture that begins there.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Paint(uint* picture, int first, int end)
    {
        if (shapes.Count == 0) return;
        ReadOnlySpan<(int Step, float Distance)> near = CollectionsMarshal.AsSpan(this.near);
        for (int row = Math.Max(first, bottom); row < Math.Min(end, top); row++)
            for (int column = left; column < right; column += AtOnce)
            {
                uint* here = bits + row * Row + column;
                Vector256<uint> others = Vector256<uint>.Zero;
                foreach ((int step, _) in near) others |= Vector256.Load(here + step);
                Vector256<uint> own = Vector256.Load(here);
                own |= Vector256.ShiftRightArithmetic(own.AsInt32(), 31).AsUInt32() | Vector256.Create(Hands);
                uint lines = Vector256.Equals(Vector256.AndNot(others, own), Vector256<uint>.Zero).ExtractMostSignificantBits() ^ 255;
                if (right - column < AtOnce) lines &= (1u << right - column) - 1;
                for (; lines != 0; lines &= lines - 1)
                {
                    int i = BitOperations.TrailingZeroCount(lines);
                    PaintPixel(ref picture[row * width + column + i], here + i, near);
                }
            }
    }

    public void Dispose() => NativeMemory.Free(room);

    static Vector4 ColorOf(uint bit) => new Vector4(bit >> 16 & 255, bit >> 8 & 255, bit & 255, bit >> 24) / byte.MaxValue;

    void PaintPixel(ref uint pixel, uint* here, ReadOnlySpan<(int Step, float Distance)> near)
    {
        (float share, uint color) = (0, 0);
        foreach ((int step, float distance) in near)
        {
            uint others = here[step] & ~(*here | Hands);
            // A bit of no shape is left over from a picture before.
            if (others == 0 || BitOperations.Log2(others) >= shapes.Count) continue;
            (uint ofShape, float width) = shapes[BitOperations.Log2(others)];
            if (width + 1 - distance > share && !IsSpeck(here + step, others)) (share, color) = (width + 1 - distance, ofShape);
            if (share >= 1) break;
        }
        const uint Half = 0x00FF00FF;
        uint part = (uint)(MathF.Min(share, 1) * 256), rest = 256 - part;
        pixel = ((pixel & Half) * rest + (color & Half) * part >> 8 & Half) | ((pixel >> 8 & Half) * rest + (color >> 8 & Half) * part & ~Half);
    }

    bool IsSpeck(uint* at, uint shape)
    {
        for (int i = -Speck; i <= Speck; i++)
            if (((at[i - Speck * Row] | at[i + Speck * Row] | at[i * Row - Speck] | at[i * Row + Speck]) & shape) != 0)
                return false;
        return true;
    }

    void Resize(int width, int height)
    {
        Dispose();
        (this.width, this.height, widest) = (width, height, 0);
        room = (uint*)NativeMemory.AllocZeroed((nuint)(Row * (height + Margin + 1)), sizeof(uint));
        bits = room + Row * Margin / 2 + Margin / 2;
    }

    void LookAround(float widest)
    {
        this.widest = widest;
        near.Clear();
        for (int y = -Margin / 2; y <= Margin / 2; y++)
            for (int x = -Margin / 2; x <= Margin / 2; x++)
                if (new Vector2(x, y).Length() is > 0 and var distance && distance < widest + 1) near.Add((y * Row + x, distance));
        near.Sort(static (one, other) => one.Distance.CompareTo(other.Distance));
    }
}
