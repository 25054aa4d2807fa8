using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>
/// A picture as it is seen from afar, half as large each time, down to a single pixel. Without a card the driver would make them on the
/// thread that draws, and hold up the loading screen.
/// </summary>
sealed class SmallerSizes
{
    readonly List<uint[]> levels = [];

    public SmallerSizes(SKBitmap bitmap, bool isColor) : this(bitmap.GetPixelSpan(), bitmap.Width, bitmap.Height, isColor)
    {
    }

    public SmallerSizes(ReadOnlySpan<byte> picture, int wholeWidth, int wholeHeight, bool isColor)
    {
        (Width, Height) = (wholeWidth, wholeHeight);
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(picture);
        for ((int width, int height) = (Width, Height); width * height > 1; (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1)))
        {
            levels.Add(PackedPicture.Halve(pixels, width, height, isColor));
            pixels = levels[^1];
        }
    }

    /// <summary>Of the picture itself.</summary>
    public int Width { get; }
    public int Height { get; }
    public int Count => levels.Count;

    /// <summary>The first one is half as wide and high as the picture.</summary>
    public (uint[] Pixels, uint Width, uint Height) this[int level] => (levels[level], (uint)Math.Max(Width >> level + 1, 1), (uint)Math.Max(Height >> level + 1, 1));
}
