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

    /// <summary>In pixels, below it.</summary>
    const float BesideThing = 44;

    [Handed] readonly IWithPlayer world = null!;
    [Authored] SceneObject plate = null!;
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

    public void Place(Camera camera, List<ClearOfMarkers> panels, bool waitsAtBorder)
    {
        if (marker.Version != shownVersion) Refresh();
        if (marker is not { active: true, worldTransform: { } target } || !target.Object.IsAlive())
        {
            SetShown(plate, false);
            return;
        }
        Rect area = plate.Get<Rect>()!;
        if (marker.InHand != ECommand.None)
        {
            // At the tins the first button does it.
            if (world.player is { } holder && (marker.IsOnButton && (marker.hint == EStepHint.Color || holder.state.otherCommand == marker.InHand) || !holder.attention.IsFree(Holds.Mouse))) SetShown(plate, false);
            else ShowBelowHands(area, panels);
            return;
        }
        // What he is to take he has to see.
        Bounds? tool = (thingMeant as GenericHeldProp)?.prop.colliders is [{ Bounds: var own }, ..] ? own : null;
        MarkerPlace place = MarkerPlace.Find(Rect, area.Area.Size / 2, camera, tool?.Center ?? target.Position, panels, marker.hint == EStepHint.Work ? AboveWork : MarkerPlace.AboveThing + TallerFromAStep / MathF.Max(Vector3.Distance(camera.Transform.Position, target.Position), 1), size: tool?.Size ?? default);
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
        area.Position = OffMiddle(place.Position, place.Thing, area.Area.Size / 2, panels);
    }

    /// <summary>The middle third belongs to what he looks at. Above or below that it stands, wherever it is nearer to its thing.</summary>
    Vector2 OffMiddle(Vector2 place, Vector2 thing, Vector2 half, List<ClearOfMarkers> panels)
    {
        Vector2 middle = Rect.Area.Size / 2, apart = Vector2.Abs(place - middle) - middle / 3 - half;
        if (apart is not { X: < 0, Y: < 0 }) return place;
        float above = middle.Y * 4 / 3 + half.Y, below = MathF.Min(middle.Y * 2 / 3, thing.Y - BesideThing) - half.Y;
        (float near, float far) = above - thing.Y < thing.Y - below ? (above, below) : (below, above);
        Vector2 nearest = place with { Y = MathF.Round(near) };
        return MarkerPlace.IsClear(nearest, half, Rect.Canvas!.Scale, panels) ? nearest : place with { Y = MathF.Round(far) };
    }

    /// <summary>Where the part in his hands glows and a key fits it, or his tool is at the last of the dirt, a sign would only lie on that. What is left round the corner needs one.</summary>
    bool IsSeenAnyway(MarkerPlace place, Camera camera, Vector3 target) => world.player is { state: var player } && marker.hint switch
    {
        EStepHint.Install => player.mainCommand == ECommand.Install,
        EStepHint.Work => player.entHeldMain is PaintInstrument && place is { Depth: > 0 and < Reach, Side: 0 } && PaintSurface.IsSeen(target, camera.Transform.Position),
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
