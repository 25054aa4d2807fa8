using System.Numerics;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>Thin shapes as a picture, white where they are. From afar their strokes are narrower than a pixel and would break, while a picture only grows fainter.</summary>
public sealed class ShapePicture : Texture
{
    const int Width = 256, Height = 64;

    // So that nothing of it lies at the rim, also where it is smaller.
    const float Border = 0.04f;

    // In its pixels. Strokes grow by it, since what is mixed with the sheet behind looks thinner.
    const float Bolder = 3;

    ShapePicture(SKData drawn) : base("shapes", () => drawn)
    {
    }

    /// <summary>One flat piece with that picture, for the place of an object whose front is seen against Z.</summary>
    public static Mesh Of(SceneObject thing, IReadOnlyList<MeshView> shapes, string slot)
    {
        Matrix4x4 toThing = thing.Transform.ToLocal;
        Vector3[] corners = [.. shapes.SelectMany(shape => CornersOf(shape.Mesh!, shape.Transform.ToWorld * toThing))];
        (Vector3 least, Vector3 most) = corners.Aggregate((corners[0], corners[0]), static (all, corner) => (Vector3.Min(all.Item1, corner), Vector3.Max(all.Item2, corner)));
        Vector3 rim = (most - least) with { Z = 0 } * Border;
        (least, most) = (least - rim, most + rim);
        var material = new Material { Kind = MaterialKind.Veil, ColorMap = Draw(corners, least, most) };
        // Whoever reads it has X on his left.
        MeshVertex[] sheet = [Corner(1, 1), Corner(0, 1), Corner(0, 0), Corner(1, 0)];
        return new Mesh(sheet, [0, 1, 2, 0, 2, 3], [new MeshPart(0, 0, 6)], [new MeshSlot(slot, material)]);

        MeshVertex Corner(float x, float y) => new(new Vector3(float.Lerp(least.X, most.X, x), float.Lerp(least.Y, most.Y, y), most.Z), Vector3.UnitZ, new Vector2(1 - x, 1 - y));
    }

    static IEnumerable<Vector3> CornersOf(Mesh mesh, Matrix4x4 place)
    {
        for (int i = 0; i < mesh.Triangles.Length; i++) yield return Vector3.Transform(mesh.Vertices[mesh.Triangles[i]].Position, place);
    }

    static ShapePicture Draw(Vector3[] corners, Vector3 least, Vector3 most)
    {
        using var pen = new SKPathBuilder();
        for (int i = 0; i < corners.Length; i += 3)
        {
            (SKPoint a, SKPoint b, SKPoint c) = (On(corners[i]), On(corners[i + 1]), On(corners[i + 2]));
            // All the same way round, so that none takes away from another.
            if ((b.X - a.X) * (c.Y - a.Y) < (b.Y - a.Y) * (c.X - a.X)) (b, c) = (c, b);
            pen.AddPoly([a, b, c], close: true);
        }
        using SKPath drawing = pen.Detach();
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Alpha8, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(bitmap))
        using (var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = Bolder, StrokeJoin = SKStrokeJoin.Round })
            canvas.DrawPath(drawing, paint);
        // White up to the rim, or it would be a dark one.
        using var white = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        Span<byte> pixels = white.GetPixelSpan();
        pixels.Fill(255);
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++)
                pixels[(y * Width + x) * 4 + 3] = bitmap.GetPixelSpan()[y * bitmap.RowBytes + x];
        return new ShapePicture(white.Encode(SKEncodedImageFormat.Png, 100));

        SKPoint On(Vector3 corner) => new((most.X - corner.X) / (most.X - least.X) * Width, (most.Y - corner.Y) / (most.Y - least.Y) * Height);
    }
}
