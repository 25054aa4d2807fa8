/*
 * Converts between RGB and HSV for the colour pickers, leaving alpha out both ways.
 */
namespace Kestrum;

/// <summary>Colours as hue, saturation and value, each 0 to 1.</summary>
public static class Hsv
{
    public static Vector3 ToHsv(this Color color)
    {
        float most = MathF.Max(color.R, MathF.Max(color.G, color.B)), range = most - MathF.Min(color.R, MathF.Min(color.G, color.B));
        // Greys have no hue and get 0; leaving here also avoids dividing by a zero range, or by
        // zero for black.
        if (range <= 0) return new Vector3(0, 0, most);
        // Between -1 and 5, counted from red; the next line wraps negatives, so (1, 0, 0.5) gives
        // -0.5, then 5.5 / 6.
        float sixth = most == color.R ? (color.G - color.B) / range : most == color.G ? 2 + (color.B - color.R) / range : 4 + (color.R - color.G) / range;
        return new Vector3((sixth + 6) % 6 / 6, range / most, most);
    }

    public static Color ToColor(Vector3 hsv)
    {
        return new Color(Part(5), Part(3), Part(1));

        float Part(float offset)
        {
            float sixth = (offset + hsv.X * 6) % 6;
            // Hue 0 gives red a sixth of 5, clamped to 0 and so full value; green's 3 and blue's 1
            // clamp to 1, leaving value * (1 - saturation).
            return hsv.Z * (1 - hsv.Y * Math.Clamp(MathF.Min(sixth, 4 - sixth), 0, 1));
        }
    }
}
