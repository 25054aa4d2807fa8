using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>
/// A picture as it is seen from afar, half as large each time, down to a single pixel. Without a card the driver would make them on the
/// thread that draws, and hold up the loading screen.
/// </summary>
sealed unsafe class SmallerSizes : IDisposable
{
    // Not as arrays, which would leave large holes among what stays.
    readonly List<nint> levels = [];

    public SmallerSizes(SKBitmap bitmap, bool isColor) : this(bitmap.GetPixelSpan(), bitmap.Width, bitmap.Height, isColor)
    {
    }

    public SmallerSizes(ReadOnlySpan<byte> picture, int wholeWidth, int wholeHeight, bool isColor)
    {
        (Width, Height) = (wholeWidth, wholeHeight);
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(picture);
        for ((int width, int height) = (Width, Height); width * height > 1; (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1)))
        {
            int size = Math.Max(width / 2, 1) * Math.Max(height / 2, 1);
            levels.Add(PictureRoom.Take(size * sizeof(uint)));
            var half = new Span<uint>((void*)levels[^1], size);
            PackedPicture.Halve(pixels, width, height, isColor, half);
            pixels = half;
        }
    }

    ~SmallerSizes() => Free();

    /// <summary>Of the picture itself.</summary>
    public int Width { get; }
    public int Height { get; }
    public int Count => levels.Count;

    /// <summary>The first one is half as wide and high as the picture.</summary>
    public (nint Pixels, uint Width, uint Height) this[int level] => (levels[level], (uint)Math.Max(Width >> level + 1, 1), (uint)Math.Max(Height >> level + 1, 1));

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    void Free()
    {
        foreach (nint level in levels) PictureRoom.Free(level);
        levels.Clear();
    }
}
