/*
 * Paints a small picture with one cloud pixel above plain ground and loads it as a sky and as a
 * wall. Decoding must cut the sky below its horizon and leave the wall whole.
 */
using Kestrum.Platform;
using SkiaSharp;

namespace Kestrum.Tests;

public class TextureTests
{
    [Fact]
    public void SkiesKeepOnlyWhatStandsAboveTheirGround()
    {
        const int Size = 64, Horizon = 40;
        using var painted = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        painted.Erase(SKColors.Tan);
        painted.SetPixel(3, Horizon - 1, SKColors.White); // the lowest cloud
        using SKData file = painted.Encode(SKEncodedImageFormat.Png, 100);
        Texture sky = Texture.Load("sky", file.ToArray()), wall = Texture.Load("wall", file.ToArray());
        sky.IsSky = true;

        using SKBitmap seen = sky.Decode(), whole = wall.Decode();

        // The cloud is in row 39, so rows 0 to 40 remain, the last of them ground: 41 of 64.
        Assert.Equal((Horizon + 1, SKColors.White, SKColors.Tan), (seen.Height, seen.GetPixel(3, Horizon - 1), seen.GetPixel(3, Horizon)));
        Assert.Equal((Horizon + 1f) / Size, sky.Share);
        Assert.Equal(Size, whole.Height);
    }
}
