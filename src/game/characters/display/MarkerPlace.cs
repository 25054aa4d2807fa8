namespace Kestrum;

/// <summary>
/// Where on the screen a marker stands for a thing in the world: over it, at the border while it is out of sight, and never
/// over a panel. The depth is how far the thing is ahead, the side -1 or 1 when it waits at the left or right border. What is
/// behind him is back there by one eighth of a turn from that side, or two.
/// </summary>
public readonly record struct MarkerPlace(Vector2 Position, Vector2 Thing, float Depth, int Side, int EighthsBack = 0)
{
    public const float AboveThing = 84;
    public const float Border = 65, RoomForThing = 32;
    const float BelowTop = 216, AboveBottom = 200, Gap = 12;

    /// <summary>From the middle of the screen up: at its sides are buttons.</summary>
    const float AboveButtons = 120;

    const float Eighth = MathF.PI / 4;

    /// <summary>Meters are counted one by one up to here, then in tens.</summary>
    const int Near = 50;

    /// <summary>A drive changes the number all the time.</summary>
    static readonly Dictionary<(int Meters, ELanguage), string> distances = [];

    public static string HowFar(Vector3 from, Vector3 target) => HowFar(Vector3.Distance(from, target));

    public static string HowFar(float away)
    {
        int meters = away < Near ? (int)away : (int)MathF.Round(away / 10) * 10;
        if (!distances.TryGetValue((meters, RLM.Language), out string? words))
            distances[(meters, RLM.Language)] = words = RLM.TranslateInsert("unit_meters", $"{meters}");
        return words;
    }

    /// <param name="side">Where it waited last: there it stays while the thing is right behind him, for with the next turn of the head it may be on either.</param>
    public static MarkerPlace Find(Rect whole, Vector2 half, Camera camera, Vector3 target, List<ClearOfMarkers> panels, float above = AboveThing, int side = 0)
    {
        Vector3 seen = camera.ToScreen(target);
        Vector2 screen = whole.Area.Size, thing = new Vector2(seen.X, seen.Y) / whole.Canvas!.Scale, wanted = thing + new Vector2(0, above);
        int back = 0;
        // What is behind the player lies to one of his sides.
        if (seen.Z <= 0)
        {
            Vector3 behind = camera.Transform.PointToLocal(target);
            back = (int)MathF.Round(MathF.Atan2(MathF.Abs(behind.Z), MathF.Abs(behind.X)) / Eighth);
            bool isRight = side != 0 && back == 2 ? side > 0 : behind.X > 0;
            wanted = new Vector2(isRight ? screen.X * 2 : -screen.X, screen.Y / 2);
        }
        Vector2 place = Vector2.Clamp(wanted, new Vector2(Border, AboveBottom) + half, screen - new Vector2(Border, BelowTop) - half);

        bool isAside = MathF.Abs(place.X - wanted.X) > half.X;
        if (isAside) place.Y = MathF.Max(place.Y, screen.Y / 2 + AboveButtons);
        Vector2 atFirst = place;
        // Between panels it may be pushed to and fro; then it looks for the nearest place clear of all.
        if (!StepAside(ref place, half, screen, whole.Canvas.Scale, panels) && !StepAside(ref place, half, screen, whole.Canvas.Scale, panels) && !IsClear(place, half, whole.Canvas.Scale, panels, isMarker: true))
            place = NearestClear(atFirst, half, screen, whole.Canvas.Scale, panels) ?? place;
        if (seen.Z > 0) StepOff(thing, ref place, half, screen, whole.Canvas.Scale, panels);
        // Whole pixels: a marker that trembles draws the eye.
        return new MarkerPlace(new Vector2(MathF.Round(place.X), MathF.Round(place.Y)), thing, seen.Z, !isAside ? 0 : wanted.X < place.X ? -1 : 1, back);
    }

    /// <summary>The shortest way out of each panel that it would lie over or under. True when there was none.</summary>
    static bool StepAside(ref Vector2 place, Vector2 half, Vector2 screen, float scale, List<ClearOfMarkers> panels)
    {
        bool isClear = true;
        foreach (ClearOfMarkers panel in panels)
        {
            if (!IsCovering(panel, half, scale, out Vector2 least, out Vector2 most) || place.X <= least.X || place.Y <= least.Y || place.X >= most.X || place.Y >= most.Y) continue;
            isClear = false;
            float left = least.X < half.X ? float.MaxValue : place.X - least.X, right = most.X > screen.X - half.X ? float.MaxValue : most.X - place.X;
            float down = least.Y < half.Y ? float.MaxValue : place.Y - least.Y, up = most.Y > screen.Y - half.Y ? float.MaxValue : most.Y - place.Y;
            if (MathF.Min(left, right) < MathF.Min(up, down)) place.X = left < right ? least.X : most.X;
            else place.Y = down < up ? least.Y : most.Y;
        }
        return isClear;
    }

    /// <summary>Below, above, left or right of one of them.</summary>
    static Vector2? NearestClear(Vector2 wanted, Vector2 half, Vector2 screen, float scale, List<ClearOfMarkers> panels)
    {
        Vector2? nearest = null;
        foreach (ClearOfMarkers panel in panels)
        {
            if (!IsCovering(panel, half, scale, out Vector2 least, out Vector2 most)) continue;
            foreach (Vector2 place in (ReadOnlySpan<Vector2>)[wanted with { X = least.X }, wanted with { X = most.X }, wanted with { Y = least.Y }, wanted with { Y = most.Y }])
            {
                if (nearest is { } known && Vector2.Distance(place, wanted) >= Vector2.Distance(known, wanted)) continue;
                bool isInside = place.X >= half.X && place.Y >= half.Y && place.X <= screen.X - half.X && place.Y <= screen.Y - half.Y;
                if (isInside && IsClear(place, half, scale, panels, isMarker: true)) nearest = place;
            }
        }
        return nearest;
    }

    /// <summary>Pushed away by a panel it may have come to lie on the very thing that it points at.</summary>
    static void StepOff(Vector2 thing, ref Vector2 place, Vector2 half, Vector2 screen, float scale, List<ClearOfMarkers> panels)
    {
        Vector2 room = half + new Vector2(RoomForThing), pushed = place;
        if (MathF.Abs(place.X - thing.X) >= room.X || MathF.Abs(place.Y - thing.Y) >= room.Y) return;
        float nearest = float.MaxValue;
        foreach (Vector2 beside in (ReadOnlySpan<Vector2>)[pushed with { X = thing.X - room.X }, pushed with { X = thing.X + room.X }, pushed with { Y = thing.Y - room.Y }, pushed with { Y = thing.Y + room.Y }])
        {
            bool isInside = beside.X >= half.X && beside.Y >= half.Y && beside.X <= screen.X - half.X && beside.Y <= screen.Y - half.Y;
            if (!isInside || Vector2.Distance(beside, pushed) >= nearest || !IsClear(beside, half, scale, panels, isMarker: true)) continue;
            (place, nearest) = (beside, Vector2.Distance(beside, pushed));
        }
    }

    /// <param name="isMarker">With words of its own, which must not be read together with others.</param>
    internal static bool IsClear(Vector2 place, Vector2 half, float scale, List<ClearOfMarkers> panels, bool isMarker = false)
    {
        foreach (ClearOfMarkers panel in panels)
            if (IsCovering(panel, half, scale, out Vector2 least, out Vector2 most, isMarker) && place.X > least.X && place.Y > least.Y && place.X < most.X && place.Y < most.Y)
                return false;
        return true;
    }

    /// <summary>Between these two the middle of a marker would lie over it.</summary>
    static bool IsCovering(ClearOfMarkers panel, Vector2 half, float scale, out Vector2 least, out Vector2 most, bool isMarker = true)
    {
        (least, most) = (default, default);
        if (!panel.IsRunning) return false;
        Area covered = panel.Rect.OnScreen;
        Vector2 apart = half + new Vector2(isMarker ? Gap + panel.apart : Gap);
        (least, most) = (covered.Min / scale - apart, covered.Max / scale + apart);
        return covered.Size is { X: > 0, Y: > 0 };
    }
}
