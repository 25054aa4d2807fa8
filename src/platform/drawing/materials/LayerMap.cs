using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>
/// Tells which sort of ground lies where, from the picture that paints it: a pixel for each metre, its first row in the north.
/// 0 to 3 are its red, green, blue and opacity, 4 is all the rest.
/// </summary>
public sealed class LayerMap : Asset
{
    public const int Layers = 5;
    const int Rest = Layers - 1;

    Task<(byte[] Layers, int Width, int Height)>? reading;

    /// <summary>Read at once and not kept: tyres know all grounds, and it would stay on the graphics card wherever one drives.</summary>
    public Texture? Picture { get => null; set => reading = value == null ? null : Task.Run(() => Read(value)); }

    /// <summary>The strongest one, by metres to the east and north. While the picture is being read it is <see cref="Rest"/>.</summary>
    public int At(float east, float north)
    {
        if (reading is not { IsCompletedSuccessfully: true }) return Rest;
        (byte[] layers, int width, int height) = reading.Result;
        return east >= 0 && north >= 0 && (int)east < width && (int)north < height ? layers[(height - 1 - (int)north) * width + (int)east] : Rest;
    }

    static (byte[] Layers, int Width, int Height) Read(Texture painted)
    {
        using SKBitmap picture = painted.DecodeAnew();
        var layers = new byte[picture.Width * picture.Height];
        ReadOnlySpan<byte> pixels = picture.GetPixelSpan();
        for (int i = 0; i < layers.Length; i++)
        {
            int strongest = Rest, most = 255;
            for (int layer = 0; layer < Rest; layer++) most -= pixels[i * 4 + layer];
            for (int layer = 0; layer < Rest; layer++)
                if (pixels[i * 4 + layer] > most)
                    (strongest, most) = (layer, pixels[i * 4 + layer]);
            layers[i] = (byte)strongest;
        }
        return (layers, picture.Width, picture.Height);
    }
}
