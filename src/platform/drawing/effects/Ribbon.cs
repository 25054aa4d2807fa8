/*
 * Joins each new point to the last with a quad in the QuadList, so a single point draws nothing.
 * Add keeps what the next stretch needs in the struct itself. Pass it by reference, as a copy
 * would go on separately.
 */
using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Turns a row of points into quads that always show their full width.</summary>
struct Ribbon(QuadList list, Vector4 manner, float shine)
{
    Vector3 last, lastWay, lastSide;
    Vector4 lastColor;
    float lastWidth;
    int points;

    public void Add(Vector3 point, float width, Vector4 color)
    {
        if (points > 0 && Vector3.DistanceSquared(point, last) < 1e-8f) return;
        color.W *= list.Widen(ref width, point);
        Vector3 way = points > 0 ? Vector3.Normalize(point - last) : Vector3.Zero;
        // At a bend both stretches share the corner in the middle.
        Vector3 side = SideOf(points > 1 ? way + lastWay : way, point, width);
        if (points > 0)
        {
            // The first point had no direction when it came, so its side is found again from the
            // first stretch.
            if (points == 1) lastSide = SideOf(way, last, lastWidth);
            ref Quad quad = ref list.Add((last + point) / 2);
            quad.Span(last, point, lastSide, side, lastColor.W, color.W);
            quad.Light = color with { W = shine };
            quad.Cell = QuadShape.Line.Cell();
            quad.Manner = manner;
        }
        (last, lastWay, lastSide, lastColor, lastWidth) = (point, way, side, color, width);
        points++;
    }

    readonly Vector3 SideOf(Vector3 way, Vector3 point, float width)
    {
        // Square to the stretch and to the line of sight. Looking straight along it the cross
        // product vanishes, so the view's right stands in.
        Vector3 side = Vector3.Cross(way, point - list.View.Position);
        return side.LengthSquared() > 1e-10f ? Vector3.Normalize(side) * (width / 2) : list.View.Right * (width / 2);
    }
}
