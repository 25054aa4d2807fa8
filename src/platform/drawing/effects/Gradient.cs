using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Colours one after the other, mixed as light.</summary>
struct Gradient
{
    Color[]? colors;
    Vector4[] lights;

    /// <summary>The share goes from 0, the first colour, to 1, the last.</summary>
    public Vector4 At(Color[] colors, float share)
    {
        if (this.colors != colors) Read(colors);
        float place = Math.Clamp(share, 0, 1) * (lights.Length - 1);
        int first = Math.Min((int)place, lights.Length - 2);
        return first < 0 ? lights[0] : Vector4.Lerp(lights[first], lights[first + 1], place - first);
    }

    void Read(Color[] colors)
    {
        this.colors = colors;
        lights = colors.Length == 0 ? [Vector4.One] : [.. colors.Select(color => new Vector4(Light.Of(color), color.A))];
    }
}
