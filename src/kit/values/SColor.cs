/*
 * Holds a colour's four channels as plain numbers and converts to and from Color implicitly, so
 * either can be assigned to the other.
 */
namespace Kestrum;

/// <summary>A colour as saves write it.</summary>
[Authored]
public struct SColor(float r, float g, float b, float a) : IEquatable<SColor>
{
    public float r = r, g = g, b = b, a = a;

    public static implicit operator SColor(Color color) => new(color.R, color.G, color.B, color.A);
    public static implicit operator Color(SColor saved) => new(saved.r, saved.g, saved.b, saved.a);

    public override readonly bool Equals(object? other) => other is SColor color && Equals(color);
    public override readonly int GetHashCode() => HashCode.Combine(r, g, b, a);
    public override readonly string ToString() => $"{r}, {g}, {b}, {a}";
    /// <summary>
    /// Equals, unlike ==, takes NaN as equal to NaN, so a colour holding one still equals its copy.
    /// </summary>
    public readonly bool Equals(SColor other) => r.Equals(other.r) && g.Equals(other.g) && b.Equals(other.b) && a.Equals(other.a);
}
