namespace Kestrum;

/// <summary>One marker on the screen.</summary>
public sealed class MarkerUI : CanvasComponent
{
    const float Border = 65, BelowTop = 216, AboveBottom = 200, AboveThing = 64, TextUpTo = 10, Reach = 3, Aimed = 90, Gap = 12;

    /// <summary>From the middle of the screen up: at its sides are buttons.</summary>
    const float AboveButtons = 120;

    [Authored] SceneObject plate = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    /// <summary>At the left and the right end, for what is out of sight there.</summary>
    [Authored] SceneObject? toLeft, toRight;

    AssemblingHelpMarker marker = null!;
    Dictionary<EStepHint, Sprite> icons = [];
    Entity? thingMeant;
    int shownVersion = -1;

    public void Link(AssemblingHelpMarker marker, Dictionary<EStepHint, Sprite> icons) => (this.marker, this.icons) = (marker, icons);

    public void Place(Camera camera, List<ClearOfMarkers> panels, bool waitsAtBorder)
    {
        if (marker.Version != shownVersion) Refresh();
        if (marker is not { active: true, worldTransform: { } target } || !target.Object.IsAlive())
        {
            SetShown(plate, false);
            return;
        }
        Vector3 seen = camera.ToScreen(target.Position);
        Vector2 screen = Rect.Area.Size, half = plate.Get<Rect>()!.Area.Size / 2;
        Vector2 thing = new Vector2(seen.X, seen.Y) / Rect.Canvas!.Scale, wanted = thing + new Vector2(0, AboveThing);
        // Who aims at it reads there what he can do; the marker would only cover it.
        bool isAimedAt = seen.Z is > 0 and < Reach && Vector2.Distance(thing, screen / 2) < Aimed || thingMeant != null && thingMeant == GameWorld.Self.player?.state.entLookAt;
        if (isAimedAt && marker.hint != EStepHint.Drop)
        {
            SetShown(plate, false);
            return;
        }
        // What is behind the player lies to one of his sides.
        if (seen.Z <= 0) wanted = new Vector2(camera.Transform.PointToLocal(target.Position).X > 0 ? screen.X * 2 : -screen.X, screen.Y / 2);
        Vector2 place = Vector2.Clamp(wanted, new Vector2(Border, AboveBottom) + half, screen - new Vector2(Border, BelowTop) - half);

        bool isAside = MathF.Abs(place.X - wanted.X) > half.X;
        if (isAside) place.Y = MathF.Max(place.Y, screen.Y / 2 + AboveButtons);
        // Two panels may push it to and fro; then it stays with the second.
        if (!StepAside(ref place, half, screen, panels)) StepAside(ref place, half, screen, panels);
        SetShown(plate, waitsAtBorder || seen.Z > 0 && !isAside);
        if (toLeft != null) SetShown(toLeft, isAside && wanted.X < place.X);
        if (toRight != null) SetShown(toRight, isAside && wanted.X > place.X);
        if (!waitsAtBorder) SetShown(text.Object, seen.Z < TextUpTo);
        // Whole pixels: a marker that trembles draws the eye.
        plate.Get<Rect>()!.Position = new Vector2(MathF.Round(place.X), MathF.Round(place.Y));
    }

    /// <summary>The shortest way out of each panel that it would lie over or under. True when there was none.</summary>
    bool StepAside(ref Vector2 place, Vector2 half, Vector2 screen, List<ClearOfMarkers> panels)
    {
        bool isClear = true;
        foreach (ClearOfMarkers panel in panels)
        {
            if (!panel.IsRunning) continue;
            Area covered = panel.Rect.OnScreen;
            Vector2 least = covered.Min / Rect.Canvas!.Scale - half - new Vector2(Gap), most = covered.Max / Rect.Canvas.Scale + half + new Vector2(Gap);
            if (covered.Size.X <= 0 || covered.Size.Y <= 0 || place.X <= least.X || place.Y <= least.Y || place.X >= most.X || place.Y >= most.Y) continue;
            isClear = false;
            float left = least.X < half.X ? float.MaxValue : place.X - least.X, right = most.X > screen.X - half.X ? float.MaxValue : most.X - place.X;
            float down = least.Y < half.Y ? float.MaxValue : place.Y - least.Y, up = most.Y > screen.Y - half.Y ? float.MaxValue : most.Y - place.Y;
            if (MathF.Min(left, right) < MathF.Min(up, down)) place.X = left < right ? least.X : most.X;
            else place.Y = down < up ? least.Y : most.Y;
        }
        return isClear;
    }

    void Refresh()
    {
        shownVersion = marker.Version;
        if (!marker.active) return;
        thingMeant = marker.worldTransform?.Object.GetUpwards<Entity>();
        text.Text = marker.message;
        icon.Sprite = icons.GetValueOrDefault(marker.hint);
    }

    /// <summary>Where something is to be taken, a hand closes around it.</summary>
    public void Animate(Sprite hand)
    {
        if (marker is { active: true, hint: EStepHint.Grab } && icon.Sprite != hand) icon.Sprite = hand;
    }

    static void SetShown(SceneObject what, bool shown)
    {
        if (what.Active != shown) what.Active = shown;
    }
}
