namespace Kestrum;

/// <summary>The dot in the middle of the screen, and the name of what it points at.</summary>
public sealed class LookAtTip : Component
{
    /// <summary>How much lower all of it goes, so as not to lie on what he looks at or works on. Farther down is what he carries.</summary>
    const float Lowest = 100, AboveHands = 24, BelowWork = 168;
    const float BelowThing = 16, AboveWords = 12, SecondsToFollow = 0.12f;

    /// <summary>From the lower border, for whoever sits in a car: over it are the dials, and over them the road.</summary>
    const float BelowDials = 48;

    [Authored] Graphic centerDotImg = null!;

    /// <summary>Names and buttons.</summary>
    [Authored] Rect whole = null!;
    [Authored] SceneObject plate = null!;
    [Authored] LookAtTextUI textWidget = null!;
    [Authored] Color onDotColor;
    [Authored] Color offDotColor;

    public bool isCanShowTips = true;

    Vector2? usual;
    float lower;

    PlayerTextName3D? OverHeads => field ??= Stage.Scenes.FindFirst<PlayerTextName3D>();

    /// <summary>Whoever carries a thing or washes looks at that, and not at what the car has in it.</summary>
    public static bool HidesCar(PlayerState state) => state.entHeldMain is PaintInstrument or MainCarPart or GenericHeldProp;

    public void ClearWidget() => ShowName("");

    /// <param name="afar">What he looks at without reaching it, if he looks at nothing else.</param>
    public void UpdateLookAt(PlayerState state, Entity? afar)
    {
        string name = "";
        Entity? meant = MeantByKeys(state);
        if (isCanShowTips)
        {
            if (state.entLookAt.IsAlive()) name = state.entLookAt.ShownName;
            ToggleCenterDot(name != "" && state.IsOffered);
            if (name == "" && afar != null) name = afar.ShownName;
            // Beside "Put down" it would be read as what is meant.
            if (state is { mainCommand: ECommand.None, otherCommand: ECommand.Drop }) name = "";
            if (name != "" && state.entLookAt.IsAlive() && meant != state.entLookAt) name = meant?.ShownName ?? "";
            if (name != "" && state.entLookAt is NpcController && OverHeads is { IsShown: true }) name = "";
        }
        MakeRoom(state, name != "");
        ShowName(name, meant is MainCarPart part ? part.NamedAs : "");
    }

    /// <summary>What the first button acts on: whoever looks at a mirror opens its door, and nobody gets into a fender. The car itself needs no name.</summary>
    public static Entity? MeantByKeys(PlayerState state) => state switch
    {
        { mainCommand: ECommand.OpenClose, entLookAt: MainCarPart { Door: { } door } } => door,
        { mainCommand: ECommand.SitIntoCar or ECommand.ToggleEngine } or { mainCommand: ECommand.None, otherCommand: ECommand.ToggleEngine } => null,
        _ => state.entLookAt,
    };

    void MakeRoom(PlayerState state, bool isNamed)
    {
        if (whole.Canvas is not { } canvas) return; // nobody has seen it yet
        Vector2 top = usual ??= whole.Position;
        if (state.flags.IsInCar)
        {
            Vector2 atWheel = top with { Y = MathF.Round(BelowDials + whole.Area.Size.Y - canvas.Rect.Area.Size.Y) };
            if (whole.Position != atWheel) whole.Position = atWheel;
            return;
        }
        float lowest = state.entHeldMain is MainCarPart or GenericHeldProp ? AboveHands : Lowest;
        float wanted = state.entHeldMain is PaintInstrument ? BelowWork
            : isNamed && state.LastObjectRaycastHit.Collider is { } thing ? HowMuchLower(thing.Bounds, canvas.Rect.Area.Size.Y + top.Y, canvas.Scale, lowest) : 0;
        // Where nothing stood yet, nothing has to glide.
        lower = plate.Active ? float.Lerp(lower, wanted, MathF.Min(Stage.Clock.RealFrameSeconds / SecondsToFollow, 1)) : wanted;
        // What is said below it meanwhile must not cover the keys, not even while they glide.
        float usualTop = canvas.Rect.Area.Size.Y + top.Y, words = (PlayerMessages.Self?.Top ?? 0) / canvas.Scale;
        if (words > 0 && words < usualTop) lower = MathF.Min(lower, usualTop - whole.Area.Size.Y - AboveWords - words);
        Vector2 place = top with { Y = MathF.Round(top.Y - lower) };
        if (whole.Position != place) whole.Position = place;
    }

    /// <summary>Below the thing; or above it, for whoever looks over what lies at his feet.</summary>
    float HowMuchLower(Bounds thing, float usualTop, float scale, float lowest)
    {
        (float bottom, float top) = HeightsOf(thing);
        return usualTop - whole.Area.Size.Y - AboveWords > top / scale ? 0 : Math.Clamp(usualTop + BelowThing - bottom / scale, 0, lowest);
    }

    /// <summary>In pixels from the lower border.</summary>
    (float Bottom, float Top) HeightsOf(Bounds thing)
    {
        if (Stage.Drawing.Camera is not { } camera) return (float.MaxValue, float.MaxValue);
        (float bottom, float top) = (float.MaxValue, 0);
        for (int corner = 0; corner < 8; corner++)
        {
            Vector3 seen = camera.ToScreen(new Vector3((corner & 1) == 0 ? thing.Min.X : thing.Max.X, (corner & 2) == 0 ? thing.Min.Y : thing.Max.Y, (corner & 4) == 0 ? thing.Min.Z : thing.Max.Z));
            bottom = MathF.Min(bottom, seen.Z > 0 ? seen.Y : 0);
            top = MathF.Max(top, seen.Z > 0 ? seen.Y : float.MaxValue);
        }
        return (bottom, top);
    }

    public void ToggleCenterDot(bool on) => centerDotImg.Color = on ? onDotColor : offDotColor;

    void ShowName(string nameId, string namedAs = "")
    {
        plate.Active = nameId != "";
        textWidget.ShowText(nameId, nameId == "" ? "" : namedAs);
    }
}
