/*
 * Draws a sagging wire with its shadow between two screen points, as a cubic curve cut into
 * straight pieces. Show works it all out anew at each call, and Hide only switches the object off.
 */
namespace Kestrum;

/// <summary>A wire between two points, which hangs through a little. Its loose end is a plug.</summary>
public sealed class WireConnectionUI : Component
{
    const int Pieces = 28;
    const float Sag = 0.11f;

    readonly Vector2[] points = new Vector2[Pieces + 1];

    [Authored] Polyline line = null!, shadow = null!;
    [Authored] Image plug = null!;

    Rect Space => field ??= Object.Get<Rect>()!;

    public void Show(Vector2 fromScreen, Vector2 toScreen, Color color, bool isLoose = false)
    {
        Object.Active = true;
        // If either point cannot be brought into this rectangle, the curve drawn last remains.
        if (!Space.TryFromScreen(fromScreen, out Vector2 from) || !Space.TryFromScreen(toScreen, out Vector2 to)) return;
        // Points are counted from the corner, not from the middle.
        (from, to) = (from - Space.Area.Min, to - Space.Area.Min);
        // From (0, 0) to (100, 0) hang is 11 and out1 is 40: the handles are (40, -11) and (60,
        // -11), and the middle sags by 8.25.
        float hang = Vector2.Distance(from, to) * Sag, out1 = (to.X - from.X) * 0.4f;
        Vector2 a = from + new Vector2(out1, -hang), b = to - new Vector2(out1, hang);
        for (int i = 0; i <= Pieces; i++)
        {
            float t = i / (float)Pieces, s = 1 - t;
            points[i] = s * s * s * from + 3 * s * s * t * a + 3 * s * t * t * b + t * t * t * to;
        }
        line.Color = plug.Color = color;
        line.Show(points);
        shadow.Show(points);
        plug.Object.Active = isLoose;
        (plug.Rect.KeepsPlace, plug.Rect.Position) = (true, to);
    }

    public void Hide() => Object.Active = false;
}
