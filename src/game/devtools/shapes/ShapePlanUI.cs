/*
 * Lets the user edit the corners of a shape on a flat plan. Show takes the shape and places dots
 * and line; presses and drags then change that shape's own list of corners and raise Changed. The
 * dots and the line move only in Show, so a listener has to call it again after each change. The
 * field held is the index of the corner being pulled, or -1 when there is none.
 */
namespace Kestrum;

/// <summary>
/// The corners as seen from above. Drag one, or press beside them for another one between its neighbors; a second press on
/// one takes it away.
/// </summary>
public sealed class ShapePlanUI : Control, IPointerDrag
{
    const float GridStep = 0.05f, Reach = 26, LeastShown = 1; // meters, pixels, meters

    [Authored] Template dot = null!;
    [Authored] Polyline outline = null!;
    [Authored] Color sound, faulty;

    readonly List<SceneObject> dots = [];
    MBData data = new();
    double lastPress = double.NegativeInfinity;
    int held = -1;
    /// <summary>
    /// Fits 2.4 times the farthest coordinate: a corner 2 m out gives 4.8 m, which leaves 0.4 m
    /// beside it.
    /// </summary>
    float metersAcross = 4;

    /// <summary>The corners are others now.</summary>
    public event Action? Changed;

    public void Show(MBData shape, bool isSound)
    {
        data = shape;
        // While a corner is pulled about, the plan must not slip away under it.
        if (held < 0) metersAcross = 2.4f * data.corners.Aggregate(LeastShown, static (most, corner) => MathF.Max(most, MathF.Max(MathF.Abs(corner.X), MathF.Abs(corner.Y))));
        while (dots.Count < data.corners.Count)
        {
            dots.Add(dot.Spawn(Object));
            dots[^1].Name = $"corner {dots.Count}";
        }
        for (int i = 0; i < dots.Count; i++)
        {
            dots[i].Active = i < data.corners.Count;
            if (dots[i].Active) dots[i].Get<Rect>()!.Position = ToPlan(data.corners[i]);
        }
        outline.Color = isSound ? sound : faulty;
        // The first corner comes again at the end to close the line.
        outline.Show([.. data.corners.Append(data.corners.FirstOrDefault()).Select(ToPlan)]);
    }

    void IPointerDrag.DragBegins(Pointer pointer) { }

    void IPointerDrag.Drags(Pointer pointer)
    {
        if (held < 0 || !Rect.TryFromScreen(pointer.Position, out Vector2 point)) return;
        Vector2 place = FromPlan(point);
        // Places snap to the grid, so a small move often changes nothing and needs no event.
        if (place == data.corners[held]) return;
        data.corners[held] = place;
        Changed?.Invoke();
    }

    void IPointerDrag.DragEnds(Pointer pointer) => LetGo();

    protected override void OnPressed(Pointer pointer)
    {
        if (!Rect.TryFromScreen(pointer.Position, out Vector2 point)) return;
        bool isSecond = Stage.Clock.RealSeconds - lastPress < TouchHandler.DoubleTapTime;
        lastPress = Stage.Clock.RealSeconds;
        held = data.corners.FindIndex(corner => Vector2.Distance(ToPlan(corner), point - Rect.Area.Min) < Reach);
        // With three corners left a second press removes none and only takes hold. A first press
        // on a corner changes nothing yet, so it returns without the event.
        if (held >= 0 && isSecond && data.corners.Count > 3) data.corners.RemoveAt(held);
        else if (held < 0) data.corners.Insert(held = PlaceFor(FromPlan(point)), FromPlan(point));
        else return;
        // After a removal the index would point at another corner, or past the end.
        if (isSecond) held = -1;
        Changed?.Invoke();
    }

    protected override void OnReleased(Pointer pointer) => LetGo();

    /// <summary>
    /// Reached from both release and end of drag; only the first finds a corner held. It is let go
    /// before the event, so that Show may fit the scale again.
    /// </summary>
    void LetGo()
    {
        if (held < 0) return;
        held = -1;
        Changed?.Invoke();
    }

    /// <summary>Between the two corners whose edge is nearest.</summary>
    int PlaceFor(Vector2 point)
    {
        (int best, float least) = (0, float.PositiveInfinity);
        for (int i = 0; i < data.corners.Count; i++)
        {
            (Vector2 from, Vector2 to) = (data.corners[i], data.corners[(i + 1) % data.corners.Count]);
            float share = Math.Clamp(Vector2.Dot(point - from, to - from) / MathF.Max((to - from).LengthSquared(), 1e-6f), 0, 1);
            float distance = Vector2.Distance(point, Vector2.Lerp(from, to, share));
            // The new corner goes after the edge's first one; for the closing edge that is the end
            // of the list.
            if (distance < least) (best, least) = (i + 1, distance);
        }
        return best;
    }

    Vector2 ToPlan(Vector2 corner) => Rect.Area.Size / 2 + corner * (Rect.Area.Size.X / metersAcross);

    Vector2 FromPlan(Vector2 point)
    {
        Vector2 meters = (point - Rect.Area.Min - Rect.Area.Size / 2) * (metersAcross / Rect.Area.Size.X);
        return new Vector2(MathF.Round(meters.X / GridStep), MathF.Round(meters.Y / GridStep)) * GridStep;
    }
}
