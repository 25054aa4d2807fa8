namespace Kestrum;

/// <summary>One marker on the screen.</summary>
public sealed class MarkerUI : CanvasComponent
{
    const float TextUpTo = 10, DistanceFrom = 30, Reach = 3, Aimed = 90;

    /// <summary>From the top, as the buttons are that say what his hands can do: on a high screen it would come to lie among them.</summary>
    const float BelowTop = 788;

    /// <summary>In pixels, down and up in turn, until it covers nothing.</summary>
    const float Step = 12;
    const int Steps = 30;

    /// <summary>What is left to be cleaned or painted lies all round the spot it points at.</summary>
    const float AboveWork = 210;

    /// <summary>What lies a step away is that much taller in the picture.</summary>
    const float TallerFromAStep = 110;

    /// <summary>In pixels, from its middle: what is taller is still seen above and below a marker, which beside it would point at its neighbor.</summary>
    const float Tall = 140;

    [Handed] readonly IWithPlayer world = null!;
    [Authored] SceneObject plate = null!;
    [Authored] Signpost sign = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    /// <summary>For what was lost on the road.</summary>
    [Authored] Label? distance;

    /// <summary>At its left or right end, for what is out of sight there.</summary>
    [Authored] SceneObject? toLeft, toRight, toAbove, toBelow;

    AssemblingHelpMarker marker = null!;
    Dictionary<EStepHint, Sprite> icons = [];
    Entity? thingMeant;
    int shownVersion = -1;

    public void Link(AssemblingHelpMarker marker, Dictionary<EStepHint, Sprite> icons) => (this.marker, this.icons) = (marker, icons);

    public void Hide() => SetShown(plate, false);

    /// <summary>What it points at is to be seen, whichever marker comes near.</summary>
    public void LeaveThing(Camera camera, MarkerRoom room)
    {
        if (marker.Version != shownVersion) Refresh();
        if (marker is { active: true, worldTransform: { } target } && target.Object.IsAlive() && camera.ToScreen(target.Position).Z > 0) room.Take(OnScreen(camera, target.Position));
    }

    public void Place(Camera camera, List<ClearOfMarkers> panels, MarkerRoom room, bool waitsAtBorder)
    {
        if (marker is not { active: true, worldTransform: { } target } || !target.Object.IsAlive())
        {
            SetShown(plate, false);
            return;
        }
        sign.Thing = thingMeant;
        sign.Place = ToTake?.Center ?? target.Position;
        sign.IsAimedAt = world.player?.state is { } seen && (marker.hint == EStepHint.Install ? seen.FirstCommand == ECommand.Install : thingMeant != null && thingMeant == seen.entLookAt);
        Rect area = plate.Get<Rect>()!;
        if (marker.InHand != ECommand.None)
        {
            // At the tins the first button does it.
            if (world.player is { } holder && (marker.IsOnButton && (marker.hint == EStepHint.Color || holder.state.otherCommand == marker.InHand) || !holder.attention.IsFree(Holds.Mouse))) SetShown(plate, false);
            else
            {
                ShowBelowHands(area, panels);
                Take(area, room);
            }
            return;
        }
        MarkerPlace place = MarkerPlace.Find(Rect, area.Area.Size / 2, camera, sign.Place, panels, marker.hint == EStepHint.Work ? AboveWork : MarkerPlace.AboveThing + TallerFromAStep / MathF.Max(Vector3.Distance(camera.Transform.Position, target.Position), 1));
        // Who aims at it reads there what he can do; the marker would only cover it.
        bool isAimedAt = thingMeant != null ? world.player?.state is { } player && thingMeant == player.entLookAt && (place.Depth < Reach || player.mainCommand != ECommand.None)
            : place.Depth is > 0 and < Reach && Vector2.Distance(place.Thing, Rect.Area.Size / 2) < Aimed;
        if (isAimedAt || IsSeenAnyway(place, camera, target.Position))
        {
            SetShown(plate, false);
            return;
        }
        SetShown(plate, waitsAtBorder || place is { Depth: > 0, Side: 0 });
        if (toLeft != null) SetShown(toLeft, place.Side < 0);
        if (toRight != null) SetShown(toRight, place.Side > 0);
        if (toAbove != null) SetShown(toAbove, place.Side == 0 && place.Thing.Y > Rect.Area.Size.Y);
        if (toBelow != null) SetShown(toBelow, place.Side == 0 && place.Thing.Y < 0);
        if (!waitsAtBorder) SetShown(text.Object, place.Depth < TextUpTo);
        if (distance != null) ShowDistance(distance, camera, target.Position);
        Vector2 free = room.Find(place.Position, place.Side == 0 ? place.Thing : null, area.Area.Size / 2, Rect.Canvas!.Scale, panels);
        // Whole pixels: a marker that trembles draws the eye.
        area.Position = new Vector2(MathF.Round(free.X), MathF.Round(free.Y));
        if (plate.Active) Take(area, room);
    }

    static void Take(Rect area, MarkerRoom room) => room.Take(area.Area.Moved(area.Position));

    /// <summary>What he is to take he has to see.</summary>
    Bounds? ToTake => marker.hint != EStepHint.Grab ? null : thingMeant switch
    {
        GenericHeldProp { prop.colliders: [{ Bounds: var own }, ..] } => own,
        CarPart { _colliders: [{ Bounds: var own }, ..] } => own,
        _ => null,
    };

    Area OnScreen(Camera camera, Vector3 target)
    {
        float scale = Rect.Canvas!.Scale;
        Vector3 middle = camera.ToScreen(target);
        Area seen = new Area(new(middle.X, middle.Y), new(middle.X, middle.Y));
        if (ToTake is { } box)
            for (int corner = 0; corner < 8; corner++)
            {
                Vector3 at = camera.ToScreen(new Vector3((corner & 1) == 0 ? box.Min.X : box.Max.X, (corner & 2) == 0 ? box.Min.Y : box.Max.Y, (corner & 4) == 0 ? box.Min.Z : box.Max.Z));
                if (at.Z > 0) seen = seen.With(new Area(new(at.X, at.Y), new(at.X, at.Y)));
            }
        Vector2 center = seen.Center / scale, half = Vector2.Max(seen.Size / scale / 2, new Vector2(MarkerPlace.RoomForThing));
        half.Y = MathF.Min(half.Y, Tall);
        return new Area(center - half, center + half);
    }

    /// <summary>Where the part in his hands glows and a key fits it, or his tool is at the last of the dirt, a sign would only lie on that. What is left round the corner needs one.</summary>
    bool IsSeenAnyway(MarkerPlace place, Camera camera, Vector3 target) => world.player is { state: var player } && marker.hint switch
    {
        EStepHint.Install => player.mainCommand == ECommand.Install,
        EStepHint.Work => player.entHeldMain is PaintInstrument && place is { Depth: > 0 and < Reach, Side: 0 } && PaintSurface.IsSeen(target, marker.worldTransform!.Forward, camera.Transform.Position),
        _ => false,
    };

    /// <summary>That can be done right here, whatever comes after it.</summary>
    void ShowBelowHands(Rect area, List<ClearOfMarkers> panels)
    {
        foreach (SceneObject? way in (ReadOnlySpan<SceneObject?>)[toLeft, toRight, toAbove, toBelow, distance?.Object])
            if (way != null) SetShown(way, false);
        SetShown(plate, true);
        SetShown(text.Object, true);
        Vector2 usual = new(Rect.Area.Size.X / 2, Rect.Area.Size.Y - BelowTop), half = area.Area.Size / 2, place = usual;
        // What is said of the thing he looks at stands now higher, now lower.
        for (int step = 1; step <= Steps && !MarkerPlace.IsClear(place, half, Rect.Canvas!.Scale, panels); step++) place.Y = usual.Y + (step + 1) / 2 * (step % 2 == 0 ? Step : -Step);
        area.Position = place;
    }

    static void ShowDistance(Label distance, Camera camera, Vector3 target)
    {
        SetShown(distance.Object, Vector3.DistanceSquared(camera.Transform.Position, target) > DistanceFrom * DistanceFrom);
        if (distance.Object.Active) distance.Text = MarkerPlace.HowFar(camera.Transform.Position, target);
    }

    void Refresh()
    {
        shownVersion = marker.Version;
        if (!marker.active) return;
        thingMeant = marker.worldTransform?.Object.GetUpwards<Entity>();
        if (thingMeant is FuelFunnel { slot: { } filler }) thingMeant = filler;
        text.Text = marker.message;
        icon.Sprite = icons.GetValueOrDefault(marker.hint);
    }

    public bool IsOver(Vector2 place, Vector2 half)
    {
        if (!plate.ActiveInTree) return false;
        Rect area = plate.Get<Rect>()!;
        Vector2 apart = Vector2.Abs(place - area.Position) - half - area.Area.Size / 2;
        return apart is { X: < 0, Y: < 0 };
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
