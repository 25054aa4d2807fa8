using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>
/// A piece of smoke, a spark, a stretch of a line: four corners in the world, from its beginning to its end, each with its
/// opacity. The same fields in the same order stand in quads.glsl.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
struct Quad
{
    public Vector4 FromLeft, FromRight, ToLeft, ToRight;

    /// <summary>Its colour as light; w: 0 hides what is behind, 1 shines over it.</summary>
    public Vector4 Light;

    /// <summary>Where its shape lies on the picture: corner and size.</summary>
    public Vector4 Cell;

    /// <summary>How it is lit and ends; see <see cref="QuadManner"/>.</summary>
    public Vector4 Manner;

    /// <summary>Lies flat before the eye and turns about the way to it.</summary>
    public void Face(in ViewAxes view, Vector3 place, float size, float turn, float opacity)
    {
        (float sine, float cosine) = MathF.SinCos(turn);
        Vector3 right = (view.Right * cosine + view.Up * sine) * (size / 2), up = (view.Up * cosine - view.Right * sine) * (size / 2);
        Span(place - up, place + up, right, right, opacity, opacity);
    }

    /// <summary>Reaches from one place to another.</summary>
    public void Span(Vector3 from, Vector3 to, Vector3 fromSide, Vector3 toSide, float fromOpacity, float toOpacity)
    {
        (FromLeft, FromRight) = (new Vector4(from - fromSide, fromOpacity), new Vector4(from + fromSide, fromOpacity));
        (ToLeft, ToRight) = (new Vector4(to - toSide, toOpacity), new Vector4(to + toSide, toOpacity));
    }
}

/// <summary>Softness: over so many metres it fades into what it touches; below zero it covers what rises so far through it. Lit: 0 shines by itself, 1 needs light. Roundness: how much the sun models it.</summary>
readonly record struct QuadManner(float Softness, float Lit, float Roundness)
{
    public Vector4 ToVector() => new(Softness, Lit, Roundness, 0);
}

/// <summary>Which way is right, up and ahead for who looks.</summary>
readonly record struct ViewAxes(Vector3 Position, Vector3 Right, Vector3 Up, Vector3 Ahead)
{
    public static ViewAxes Of(Transform eye) => new(eye.Position, eye.Right, eye.Up, eye.Forward);
}
