/*
 * Joins the outlines of all glyphs into one path, measures it, and draws it into a bitmap just
 * large enough. Only the opacity of that drawing is kept, over plain white, and stored as a PNG
 * for the base class. The measuring must come before the bitmap, since letters can reach beyond
 * the size of the layout.
 */
using System.Numerics;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>A text as a picture for things in the world: white letters with nothing behind them.</summary>
public sealed class TextPicture : Texture
{
    const float LetterSize = 96, Border = 8, Widest = 2048;

    TextPicture(SKData drawn, Vector2 size) : base("a text", () => drawn) => Size = size;

    /// <summary>Compared with the size of its letters.</summary>
    public Vector2 Size { get; }

    public static TextPicture Write(Font font, string text)
    {
        TextLayout layout = TextLayout.Of(font, text);
        Vector2 size = layout.Size;
        // Long texts get smaller letters: a layout 30 wide is drawn at 2032 / 30, about 68 pixels,
        // instead of 96. The lower limit keeps an empty width from dividing by zero.
        float scale = MathF.Min(LetterSize, (Widest - 2 * Border) / MathF.Max(size.X, 0.01f));
        using var pen = new SKPathBuilder();
        foreach (TextLine line in layout.Lines)
            foreach (ref readonly Glyph glyph in layout.Glyphs.Slice(line.FirstGlyph, line.GlyphCount))
            {
                if (glyph.IsSpace) continue;
                using SKFont face = glyph.File.At(scale);
                using SKPath? outline = face.GetGlyphPath(glyph.Id);
                if (outline != null) pen.AddPath(outline, (size.X - line.Width) / 2 * scale + glyph.Place.X * scale, -glyph.Place.Y * scale);
            }
        using SKPath drawing = pen.Detach();
        // Urdu is written so steeply that it leaves its line.
        SKRect written = drawing.Bounds, room = SKRect.Create(size.X * scale, size.Y * scale);
        // Ink may use up the border before the room grows. If it rises 20 pixels above the top, 12
        // are added and the border covers the other 8.
        written.Inflate(-Border, -Border);
        if (!written.IsEmpty) room.Union(written);
        int width = (int)MathF.Ceiling(room.Width + 2 * Border), height = (int)MathF.Ceiling(room.Height + 2 * Border);

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(bitmap))
        using (var paint = new SKPaint { Color = SKColors.White, IsAntialias = true })
        {
            canvas.Translate(Border - room.Left, Border - room.Top);
            canvas.DrawPath(drawing, paint);
        }
        // White up to the rim, or it would be a dark one.
        using var white = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        Span<byte> pixels = white.GetPixelSpan();
        pixels.Fill(255);
        ReadOnlySpan<byte> drawn = bitmap.GetPixelSpan();
        for (int i = 3; i < pixels.Length; i += 4) pixels[i] = drawn[i];
        // Back in letter sizes, with the border included.
        return new TextPicture(white.Encode(SKEncodedImageFormat.Png, 100), new Vector2(width, height) / scale);
    }
}
