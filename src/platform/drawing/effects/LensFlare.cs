using System.Numerics;

namespace Kestrum.Platform;

/// <summary>The glare of a lamp in the eye of the player. It vanishes softly behind things.</summary>
public sealed class LensFlare : Effect
{
    static readonly FlareElement[] usual =
    [
        new() { Shape = QuadShape.Halo, Size = 0.16f, Brightness = 1 },
        new() { Shape = QuadShape.Star, Size = 0.24f, Brightness = 0.35f },
    ];

    public Color Color = Color.White;
    public float Brightness = 1;

    /// <summary>Of the lamp, in metres.</summary>
    public float Radius = 0.05f;

    /// <summary>So many metres away it is as large as its elements say; farther lamps look smaller.</summary>
    public float Distance = 6;

    /// <summary>Opens like a headlight: from behind there is nothing to see. In degrees from edge to edge; 360 shines everywhere.</summary>
    public float Cone = 360;

    public FlareElement[] Elements = usual;

    /// <summary>Only this one, for lamps that change their colour; -1 shows all.</summary>
    public int Shown = -1;

    internal override void Show(QuadList list)
    {
        Vector3 place = Transform.Position, toEye = list.View.Position - place;
        float distance = toEye.Length(), strength = Brightness * Facing(toEye / MathF.Max(distance, 0.01f));
        if (strength <= 0.001f || !list.Frustum.Sees(place, 1)) return;
        // Glare shrinks more slowly than things do.
        float size = MathF.Min(MathF.Sqrt(Distance / MathF.Max(distance, 0.5f)), 1.6f);
        Vector3 light = Light.Of(Color) * strength;
        for (int i = 0; i < Elements.Length; i++)
        {
            if (Shown >= 0 && i != Shown) continue;
            FlareElement element = Elements[i];
            ref Quad quad = ref list.Add(place);
            quad.FromLeft = new Vector4(place, Radius);
            quad.FromRight = new Vector4(element.Place, element.Size * size, element.Turn * MathF.PI / 180, element.Brightness);
            quad.Light = new Vector4(light * Light.Of(element.Color), 1);
            quad.Cell = element.Shape.Cell();
        }
    }

    float Facing(Vector3 way)
    {
        if (Cone >= 360) return 1;
        float edge = MathF.Cos(Cone * MathF.PI / 360);
        float share = Math.Clamp((Vector3.Dot(way, Transform.Forward) - edge) / (1 - edge), 0, 1);
        return share * share;
    }
}

/// <summary>A spot of light: 0 is the lamp, 1 the middle of the picture, 2 the other side.</summary>
[Authored]
public sealed class FlareElement
{
    public QuadShape Shape;
    public float Place;

    /// <summary>A share of the picture's height.</summary>
    public float Size = 0.1f;
    public float Brightness = 1;
    public float Turn;
    public Color Color = Color.White;
}
