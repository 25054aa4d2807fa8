namespace Kestrum;

/// <summary>One marker on the screen.</summary>
public sealed class MarkerUI : CanvasComponent
{
    const float Border = 65, BelowTop = 216, AboveBottom = 200, AboveThing = 64, TextUpTo = 10, Reach = 3, Aimed = 90;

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

    public void Place(Camera camera, bool waitsAtBorder)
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
        SetShown(plate, waitsAtBorder || seen.Z > 0 && !isAside);
        if (toLeft != null) SetShown(toLeft, isAside && wanted.X < place.X);
        if (toRight != null) SetShown(toRight, isAside && wanted.X > place.X);
        if (!waitsAtBorder) SetShown(text.Object, seen.Z < TextUpTo);
        // Whole pixels: a marker that trembles draws the eye.
        plate.Get<Rect>()!.Position = new Vector2(MathF.Round(place.X), MathF.Round(place.Y));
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
