/*
 * Checks that PackedPicture.Of packs a smooth picture into one to two entries a pixel, 1500 to
 * 3000 here, and returns null for one whose colors would suffer.
 */
using Kestrum.Platform;
using SkiaSharp;

namespace Kestrum.Tests;

public class PackedPictureTests
{
    const int Width = 50, Height = 30; // no whole blocks at its edges

    [Fact]
    public void OnlyWhatLosesNothingIsPacked()
    {
        using SKBitmap smooth = Picture((x, y) => new SKColor((byte)(x * 5), (byte)(y * 8), 40)), dots = Picture((x, y) => SKColor.FromHsl((x * 7 + y * 13) % 24 * 15, 100, 50));

        Assert.InRange(PackedPicture.Of(smooth, PictureUse.Color)!.Blocks.Length, Width * Height, Width * Height * 2);
        Assert.Null(PackedPicture.Of(dots, PictureUse.Color));
    }

    static SKBitmap Picture(Func<int, int, SKColor> color)
    {
        var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++)
                bitmap.SetPixel(x, y, color(x, y));
        return bitmap;
    }
}
