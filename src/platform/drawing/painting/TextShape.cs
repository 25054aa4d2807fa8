using System.Numerics;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>
/// A text cut out of a thin sheet, for letters in the world that are seen from near. Lengths are shares of the letter size;
/// its middle lies at the origin, and whoever reads it looks against Z.
/// </summary>
public sealed class TextShape
{
    const int PiecesOfCurve = 5;
    const float DrawnSize = 100;

    // Strips reach a little into each other, or light would shine through between them.
    const float Overlap = 0.002f, LeastStrip = 1e-4f;

    static readonly int[] ofStrip = [0, 1, 2, 0, 2, 3];

    readonly List<(int Letter, float From, float To)> places = [];

    TextShape(Font font, string text, MeshSlot worn)
    {
        var corners = new List<Vector2>();
        TextLayout layout = TextLayout.Of(font, text);
        RunsLeft = layout.RunsLeft;
        foreach (ref readonly Glyph glyph in layout.Glyphs)
        {
            places.Add((glyph.Letter, glyph.Place.X, glyph.Place.X + glyph.Advance));
            if (glyph.IsSpace) continue;
            using SKFont face = glyph.File.At(DrawnSize);
            using SKPath? outline = face.GetGlyphPath(glyph.Id);
            // Some letters are drawn as several that lie on each other.
            using SKPath? single = outline?.Simplify();
            if ((single ?? outline) is { } drawn) AddStrips(EdgesOf(drawn), glyph.Place, corners);
        }

        (Vector2 least, Vector2 most) = corners.Aggregate((new Vector2(float.MaxValue), new Vector2(float.MinValue)), static (all, corner) => (Vector2.Min(all.Item1, corner), Vector2.Max(all.Item2, corner)));
        Vector2 middle = corners.Count > 0 ? (least + most) / 2 : default;
        Size = corners.Count > 0 ? most - least : default;
        for (int i = 0; i < places.Count; i++) places[i] = (places[i].Letter, places[i].From - middle.X, places[i].To - middle.X);
        // The clock in a car shows its first figures while somebody sits down, and each new kind of sequence would be translated in that frame.
        var vertices = new MeshVertex[corners.Count];
        for (int i = 0; i < vertices.Length; i++) vertices[i] = new MeshVertex(new Vector3(middle.X - corners[i].X, corners[i].Y - middle.Y, 0), Vector3.UnitZ);
        int[] triangles = new int[corners.Count / 4 * 6];
        for (int i = 0; i < triangles.Length; i++) triangles[i] = i / 6 * 4 + ofStrip[i % 6];
        Mesh = new Mesh(vertices, triangles, [new MeshPart(0, 0, triangles.Length)], [worn]);
    }

    public Mesh Mesh { get; }
    public Vector2 Size { get; }
    public bool RunsLeft { get; }

    public static TextShape Cut(Font font, string text, MeshSlot worn) => new(font, text, worn);

    /// <summary>How far a letter lies to the right of the middle. What is written as one sign has one place.</summary>
    public float PlaceOf(int letter)
    {
        int sign = -1;
        (float from, float to) = (0, 0);
        foreach ((int first, float left, float right) in places)
        {
            if (first > letter || first < sign) continue;
            (from, to) = first == sign ? (MathF.Min(from, left), MathF.Max(to, right)) : (left, right);
            sign = first;
        }
        return (from + to) / 2;
    }

    static List<(Vector2 Low, Vector2 High)> EdgesOf(SKPath outline)
    {
        var edges = new List<(Vector2, Vector2)>();
        Span<SKPoint> points = stackalloc SKPoint[4];
        using SKPath.Iterator pen = outline.CreateIterator(forceClose: true);
        for (SKPathVerb verb; (verb = pen.Next(points)) != SKPathVerb.Done;)
        {
            int last = verb switch { SKPathVerb.Line => 1, SKPathVerb.Quad or SKPathVerb.Conic => 2, SKPathVerb.Cubic => 3, _ => 0 };
            if (last == 0) continue;
            int pieces = last == 1 ? 1 : PiecesOfCurve;
            Vector2 from = Upright(points[0]);
            for (int i = 1; i <= pieces; i++)
            {
                Vector2 to = i == pieces ? Upright(points[last]) : On(points[..(last + 1)], (float)i / pieces);
                edges.Add(from.Y < to.Y ? (from, to) : (to, from));
                from = to;
            }
        }
        return edges;
    }

    static Vector2 On(ReadOnlySpan<SKPoint> curve, float share)
    {
        Span<Vector2> points = stackalloc Vector2[curve.Length];
        for (int i = 0; i < curve.Length; i++) points[i] = Upright(curve[i]);
        for (int left = curve.Length - 1; left > 0; left--)
            for (int i = 0; i < left; i++)
                points[i] = Vector2.Lerp(points[i], points[i + 1], share);
        return points[0];
    }

    static Vector2 Upright(SKPoint point) => new Vector2(point.X, -point.Y) / DrawnSize;

    /// <summary>Between the heights of two corners there are only straight sides, so that everything inside is a strip with four corners.</summary>
    static void AddStrips(List<(Vector2 Low, Vector2 High)> edges, Vector2 place, List<Vector2> corners)
    {
        var sides = new List<(float Low, float High)>();
        float from = float.NegativeInfinity;
        float[] heights = new float[edges.Count * 2];
        for (int i = 0; i < edges.Count; i++) (heights[i * 2], heights[i * 2 + 1]) = (edges[i].Low.Y, edges[i].High.Y);
        Array.Sort(heights);
        foreach (float to in heights)
        {
            if (to - from < LeastStrip) continue;
            sides.Clear();
            foreach ((Vector2 low, Vector2 high) in edges)
                if (low.Y < (from + to) / 2 && high.Y > (from + to) / 2)
                    AddInOrder(sides, (At(low, high, from), At(low, high, to)));
            for (int i = 0; i + 1 < sides.Count; i += 2)
                corners.AddRange(
                [
                    place + new Vector2(sides[i].Low, from - Overlap), place + new Vector2(sides[i].High, to + Overlap),
                    place + new Vector2(sides[i + 1].High, to + Overlap), place + new Vector2(sides[i + 1].Low, from - Overlap),
                ]);
            from = to;
        }
    }

    /// <summary>From left to right.</summary>
    static void AddInOrder(List<(float Low, float High)> sides, (float Low, float High) side)
    {
        int place = sides.Count;
        while (place > 0 && sides[place - 1].Low + sides[place - 1].High > side.Low + side.High) place--;
        sides.Insert(place, side);
    }

    static float At(Vector2 low, Vector2 high, float height) => float.Lerp(low.X, high.X, Math.Clamp((height - low.Y) / (high.Y - low.Y), 0, 1));
}
