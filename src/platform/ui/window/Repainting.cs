using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>
/// Finds what has changed in the interface since it was last painted. While nothing else shows, as on a loading screen, the rest
/// can stay: without a card, painting all of it took a fifth of the whole start.
/// </summary>
sealed class Repainting : ICanvasPainter
{
    List<CanvasVertex> corners = [], cornersBefore = [];
    List<Look> looks = [default], looksBefore = []; // not even an empty screen has been painted yet

    /// <summary>Where something else is to be seen now; at first that is everywhere.</summary>
    public Area ChangesOf(Interface screen)
    {
        (corners, cornersBefore, looks, looksBefore) = (cornersBefore, corners, looksBefore, looks);
        corners.Clear();
        looks.Clear();
        screen.Paint(this);
        // Effects move without anybody telling.
        if (looks.Exists(static look => look.Effect != null) || !looks.SequenceEqual(looksBefore)) return Area.Everywhere;

        ReadOnlySpan<CanvasVertex> now = CollectionsMarshal.AsSpan(corners), before = CollectionsMarshal.AsSpan(cornersBefore);
        int same = now.CommonPrefixLength(before) / 4 * 4;
        (int last, int lastBefore) = (now.Length, before.Length);
        while (last > same && lastBefore > same && now[last - 1] == before[lastBefore - 1]) (last, lastBefore) = (last - 1, lastBefore - 1);
        // Of a quad that has changed, some corners may be the same.
        return Around(now[same..Whole(last)], Around(before[same..Whole(lastBefore)], new Area(new Vector2(float.MaxValue), new Vector2(float.MinValue))));

        static int Whole(int corners) => (corners + 3) / 4 * 4;
    }

    public void Paint(CanvasDrawing drawing)
    {
        if (drawing.ToWorld != null) return;
        corners.AddRange(drawing.Vertices);
        foreach (CanvasStep step in drawing.Steps) looks.Add(new Look(step.Texture, step.Texture is Atlas atlas ? atlas.Generation : step.Texture.Version, step.Clip, step.Effect));
    }

    static Area Around(ReadOnlySpan<CanvasVertex> corners, Area area)
    {
        foreach (CanvasVertex corner in corners) area = new Area(Vector2.Min(area.Min, corner.Position), Vector2.Max(area.Max, corner.Position));
        return area;
    }

    readonly record struct Look(Pixels Texture, int Version, Clip Clip, ImageEffect? Effect);
}
