/*
 * Paints screens into numbered PNG files, in a folder for each language, and joins each folder
 * into one JPEG sheet. Add takes one screen at a time; MakeSheets comes last, since it disposes
 * the painter that Add uses. The sheets are built from the files on disk, not from anything kept
 * in memory.
 */
using System.Text.RegularExpressions;
using Kestrum.Platform;
using SkiaSharp;

namespace Kestrum.Tests;

/// <summary>Pictures of screens for people who read a language: a folder for each, and one sheet that shows them all.</summary>
sealed partial class ScreenAlbum(string folder)
{
    const int Columns = 8;
    const float Smaller = 0.5f;

    // The world behind a screen is left out; on this both light and dark letters can be read.
    static readonly Color behind = new(0.42f, 0.47f, 0.5f), mark = new(1, 0, 0.4f);

    /// <summary>
    /// Made by the first Add in the size of its screen and then reused, so later screens have to be
    /// of that size.
    /// </summary>
    PicturePainter? painter;

    public void Add(ELanguage language, int number, string place, Interface screen, IEnumerable<Area> marked)
    {
        string ofLanguage = Path.Combine(folder, language.ToString());
        // Number 1 starts a language afresh and drops the pictures of an earlier run, so it has to
        // come before the other numbers.
        if (number == 1 && Directory.Exists(ofLanguage)) Directory.Delete(ofLanguage, recursive: true);
        Directory.CreateDirectory(ofLanguage);
        painter ??= new PicturePainter((int)screen.ScreenSize.X, (int)screen.ScreenSize.Y);
        painter.Clear(behind);
        screen.Paint(painter);
        foreach (Area area in marked) painter.Frame(area.Grown(4), mark);
        // For number 7, "main_menu, StateGarageMenu" becomes "07 main_menu StateGarageMenu.png";
        // the leading zero keeps 7 before 10 when names are sorted.
        painter.Save(Path.Combine(ofLanguage, $"{number:00} {NoLetters().Replace(place, " ").Trim()}.png"));
    }

    public void MakeSheets()
    {
        painter?.Dispose();
        foreach (string ofLanguage in Directory.GetDirectories(folder)) MakeSheet(ofLanguage, Directory.GetFiles(ofLanguage).Order().ToArray());
    }

    static void MakeSheet(string ofLanguage, string[] files)
    {
        using SKImage first = SKImage.FromEncodedData(files[0]);
        // The first picture sets the size of all cells, so files must not be empty.
        float width = first.Width * Smaller, height = first.Height * Smaller;
        using SKSurface sheet = SKSurface.Create(new SKImageInfo((int)width * Columns, (int)height * ((files.Length + Columns - 1) / Columns)));
        for (int i = 0; i < files.Length; i++)
        {
            using SKImage picture = SKImage.FromEncodedData(files[i]);
            // Picture 9 of 10 (counted from 0) goes to column 1 of row 1, the second of two rows;
            // 2 pixels stay free between neighbours.
            SKRect place = SKRect.Create(i % Columns * width, i / Columns * height, width - 2, height - 2);
            sheet.Canvas.DrawImage(picture, place, new SKSamplingOptions(SKCubicResampler.Mitchell));
        }
        using SKImage all = sheet.Snapshot();
        using SKData data = all.Encode(SKEncodedImageFormat.Jpeg, 88);
        File.WriteAllBytes(ofLanguage + ".jpg", data.ToArray());
    }

    [GeneratedRegex(@"\W+")]
    private static partial Regex NoLetters();
}
