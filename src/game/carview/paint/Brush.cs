namespace Kestrum;

/// <summary>What a tool leaves on a surface.</summary>
[Authored]
public sealed class Brush
{
    /// <summary>Added up over red, green, blue and opacity: so far a color may be off, and still pass for the wanted one.</summary>
    const float CloseEnough = 0.4f;

    /// <summary>None for water and polish: they bring out the color that is there.</summary>
    public Color? brushColor;

    /// <summary>How far one stroke is seen, in cells, and how much of it covers at once. Each cell takes four.</summary>
    public float size = 1, opacity = 0.5f;

    /// <summary>One stroke does the work of so many, on all that lies so near to where it hits, in cells. The usual reaches all that meet in a corner.</summary>
    [Limits(0.05f, 4)] public float strength = 1;
    [Limits(0.725f, 3)] public float reach = 0.725f;

    /// <summary>White where it covers, as seen from the tool, which holds it turned by so many degrees. None is round.</summary>
    public Texture? brushTexture;
    public float rotateAngle;

    /// <summary>How much of what lies too thick one stroke takes off.</summary>
    [Limits(0, 1)] public float levels;

    /// <summary>0 fades evenly towards the rim, 1 breaks up into specks of this size in meters.</summary>
    [Limits(0, 1)] public float grain;
    [Limits(0.001f, 1)] public float grainSize = 0.01f;

    /// <summary>A customer who wants that color is content with this one.</summary>
    public bool IsRight(Color wanted) => brushColor is not { } color || ColorDistance(color, wanted) <= CloseEnough;

    public Brush With(Color color)
    {
        var copy = (Brush)MemberwiseClone();
        copy.brushColor = color;
        return copy;
    }

    /// <summary>What it leaves at a place, with the tool pointing there.</summary>
    public Cloud CloudAt(Vector3 place, float radius, Vector3 way)
    {
        var cloud = new Cloud(place, radius) { Grain = grain, GrainSize = grainSize };
        if (brushTexture == null || way == default) return cloud;
        way = Vector3.Normalize(way);
        Vector3 side = Vector3.Cross(Vector3.UnitY, way);
        side = side.LengthSquared() < 0.01f ? Vector3.UnitX : Vector3.Normalize(side);
        Vector3 right = Vector3.Transform(side, Quaternion.CreateFromAxisAngle(way, rotateAngle * MathF.PI / 180));
        return cloud with { Shape = brushTexture, Right = right, Up = Vector3.Cross(way, right) };
    }

    public static float ColorDistance(Color a, Color b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B) + MathF.Abs(a.A - b.A);
}
