/*
 * Compares two successive paintings of the interface and gathers in Changes the areas where they
 * differ. Notice swaps the lists of now and before, lets the interface paint into this painter,
 * whose Paint records looks and corners, and then has Compare match the looks by their place in
 * the list. Changes holds the result of the last Notice only, which clears and fills it anew.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>Finds what has changed in the interface since it was last painted, so that the rest can stay: without a card, painting all of it is dear.</summary>
sealed class Repainting : ICanvasPainter
{
    List<CanvasVertex> corners = [], cornersBefore = [];
    List<Look> looks = [], looksBefore = [];
    Area screen;

    /// <summary>Something is there that can stay for another frame.</summary>
    public bool IsPainted { get; private set; }

    /// <summary>Where something else is to be seen now; at first that is everywhere.</summary>
    public Patches Changes { get; } = new();

    public void Notice(Interface screen)
    {
        (corners, cornersBefore, looks, looksBefore) = (cornersBefore, corners, looksBefore, looks);
        corners.Clear();
        looks.Clear();
        Changes.Clear();
        this.screen = new Area(Vector2.Zero, screen.ScreenSize);
        screen.Paint(this);
        if (IsPainted) Compare();
        else Changes.Add(this.screen);
        IsPainted = true;
    }

    public void Paint(CanvasDrawing drawing)
    {
        if (drawing.ToWorld != null) return;
        foreach (CanvasStep step in drawing.Steps)
            looks.Add(new Look(step.Texture, step.Texture is Atlas atlas ? atlas.Generation : step.Texture.CanBeShown ? step.Texture.Version : 0, step.Clip, step.Effect, corners.Count + step.FirstQuad * 4, step.QuadCount * 4));
        // Only after the steps, because their First counts from where the corners of this drawing
        // begin.
        corners.AddRange(drawing.Vertices);
    }

    void Compare()
    {
        // Where one list has ended, a default Look without texture or corners takes its place, so
        // all quads of the other count as changed.
        for (int i = 0; i < Math.Max(looks.Count, looksBefore.Count); i++)
        {
            (Look look, Look before) = (i < looks.Count ? looks[i] : default, i < looksBefore.Count ? looksBefore[i] : default);
            ReadOnlySpan<CanvasVertex> now = Corners(corners, look), then = Corners(cornersBefore, before);
            // Effects move without anybody telling.
            bool isSame = look.Effect == null && look with { First = 0, Count = 0 } == before with { First = 0, Count = 0 };
            // Skips equal quads at the front, then at the back. With 10 quads before and one put
            // in at place 3, first is 12, end goes from 44 to 16 and endBefore from 40 to 12: only
            // the new quad is painted.
            int first = isSame ? now.CommonPrefixLength(then) / 4 * 4 : 0, end = now.Length, endBefore = then.Length;
            while (isSame && end > first && endBefore > first && now[(end - 4)..end].SequenceEqual(then[(endBefore - 4)..endBefore])) (end, endBefore) = (end - 4, endBefore - 4);
            // With equally many left, quads are compared in pairs, so that what lies between two
            // changed ones can stay. Otherwise each side becomes one area below.
            for (; first < end && end == endBefore; first += 4)
            {
                if (isSame && now.Slice(first, 4).SequenceEqual(then.Slice(first, 4))) continue;
                Changes.Add(AreaOf(now.Slice(first, 4), look));
                Changes.Add(AreaOf(then.Slice(first, 4), before));
            }
            if (first < end) Changes.Add(AreaOf(now[first..end], look));
            if (first < endBefore) Changes.Add(AreaOf(then[first..endBefore], before));
        }
    }

    static ReadOnlySpan<CanvasVertex> Corners(List<CanvasVertex> all, in Look look) => CollectionsMarshal.AsSpan(all).Slice(look.First, look.Count);

    /// <summary>
    /// Needs at least one corner. What the clip or the screen cuts off does not count.
    /// </summary>
    Area AreaOf(ReadOnlySpan<CanvasVertex> corners, in Look look)
    {
        var area = new Area(corners[0].Position, corners[0].Position);
        foreach (CanvasVertex corner in corners) area = new Area(Vector2.Min(area.Min, corner.Position), Vector2.Max(area.Max, corner.Position));
        return area.Within(look.Clip.Area).Within(screen);
    }

    /// <summary>
    /// Compare sets First and Count to 0 before it compares two of these, because corners added
    /// earlier shift First without changing the look.
    /// </summary>
    readonly record struct Look(Pixels Texture, int Version, Clip Clip, ImageEffect? Effect, int First, int Count);
}
