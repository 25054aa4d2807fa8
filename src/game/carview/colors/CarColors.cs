/*
 * Keeps and shows the colors of one car. FillColorSections comes first, as it gives each section
 * its painters and its saved color; InitColors then sets carData and paints from both. Body colors
 * go through ApplyBodyColor, which asks FilterToApplyColorAll what the color of the whole car must
 * leave out, and that answer depends on ApplyPreviewColors. PaintWindows, PaintLightsColor and
 * PaintBurnoutSmoke write to carData and then show the color, while ApplyWindowsColor and
 * ApplyLightsColor only show it, so a passing look never reaches the saved data.
 */
namespace Kestrum;

/// <summary>The four things of a car that the player colors: body, windows, headlights and smoke.</summary>
public sealed class CarColors(CarView car)
{
    const string Glass = "glass";
    const float ClearestFromInside = 0.2f;

    /// <summary>
    /// Only an answer for whoever asks GetWindowColor about panes that were never painted; nothing
    /// here puts it on the glass, as ClearWindows removes the tint instead.
    /// </summary>
    static readonly Color untintedWindow = new(0.5f, 0.5f, 0.5f, 0.5f);

    /// <summary>What these sections are made of where they wear no paint.</summary>
    static readonly string[] rims = ["alloy", "plastic_white", "graphite", "bronze"], plastics = ["plastic_black", "gloss_black"];

    /// <summary>Tells each section of the body which surfaces it colors, and where its color is saved.</summary>
    public void FillColorSections(CarData carData)
    {
        foreach ((EColorSection section, CarPartColor color) in new (EColorSection, CarPartColor)[]
        {
            (EColorSection.All, carData.bodyColor), (EColorSection.BumperFront, carData.bumberFrontColor), (EColorSection.BumperBack, carData.bumberBackColor),
            (EColorSection.Spoiler, carData.spoilerColor), (EColorSection.Wheels, carData.wheelsColor), (EColorSection.Hood, carData.hoodColor),
            (EColorSection.Trunk, carData.trunkColor), (EColorSection.Grille, carData.grilleColor),
        })
        {
            // Emptied first, so that a second run after a change of parts does not keep painters
            // from the first. What is being tried out stays in previewData.
            colorSections[section].painters.Clear();
            colorSections[section].colorData = color;
        }
        List<MeshPainter> all = colorSections[EColorSection.All].painters;
        car.visibleRoot.GetInTree(all, includeInactive: true);
        // What lies beside the car has its color, too.
        foreach (MainCarPart part in car.carParts)
            if (!part.Object.IsWithin(car.visibleRoot))
                part.Object.GetInTree(all, includeInactive: true);

        all.RemoveAll(static painter => painter is PlainPainter);

        // From here on a painter can stand in two lists, under All and under its own section.
        // FilterToApplyColorAll relies on that to tell which surfaces have a color of their own.
        Add(EColorSection.BumperFront, "bumper front");
        Add(EColorSection.BumperBack, "bumper back");
        Add(EColorSection.Grille, "grille");
        Add(EColorSection.Spoiler, "spoiler");
        Add(EColorSection.Hood, "hood");
        Add(EColorSection.Trunk, "trunk");
        Add(EColorSection.Wheels, CarAssembler.WheelsList);
        AddPlain(EColorSection.BumperFront, plastics, "bumper front");
        AddPlain(EColorSection.BumperBack, plastics, "bumper back");
        AddPlain(EColorSection.Grille, plastics, "grille");
        AddPlain(EColorSection.Wheels, rims, CarAssembler.WheelsList);

        void Add(EColorSection section, params ReadOnlySpan<string> places)
        {
            foreach (MainCarPart part in PartsOf(places)) part.Object.GetInTree(colorSections[section].painters, includeInactive: true);
        }

        void AddPlain(EColorSection section, string[] materials, params ReadOnlySpan<string> places)
        {
            List<MeshPainter> painters = colorSections[section].painters;
            // A section with real painters takes its paint there, so its bare materials keep their
            // look. PlainPainter ones from an earlier run may already be in the list, and they
            // must not stop the search.
            if (painters.Count > 0 && painters[0] is not PlainPainter) return;
            foreach (MainCarPart part in PartsOf(places))
                if (PlainPainter.Of(part.Object, materials) is { } painter)
                    MiscUtils.SafeAdd(painters, painter);
        }

        List<MainCarPart> PartsOf(ReadOnlySpan<string> places)
        {
            // Takes all parts listed for the place, not just the one that fills it now, so that
            // another one wears the section's color as well when it is put there.
            var found = new List<MainCarPart>();
            foreach (string place in places)
                if (car.Assembler?.Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) == true)
                    found.AddRange(parts.allObjs.Values);
            return found;
        }
    }

    /// <summary>
    /// One entry for each value of the enum, so looking up a declared section cannot fail.
    /// </summary>
    public readonly Dictionary<EColorSection, CarColorSection> colorSections = Enum.GetValues<EColorSection>().ToDictionary(section => section, _ => new CarColorSection());

    readonly List<MaterialChange> glass = [];
    /// <summary>
    /// The opacity last put on the panes, not the saved one: in the driver's view it is the lowered
    /// value, and 0 after ClearWindows.
    /// </summary>
    internal float opacityOfPanes;

    /// <summary>What is tried out counts, not what is saved.</summary>
    public bool ApplyPreviewColors { get; set; }

    /// <summary>In the colors the player chose; what he never painted keeps the model's.</summary>
    public void InitColors(CarData data)
    {
        // Set before anything else, since FetchColorsIfNone and GetBurnoutSmokeColor read it. The
        // preview is switched off before painting, or the filter would go by previewData instead
        // of the saved colors.
        car.carData = data;
        ApplyPreviewColors = false;
        FetchColorsIfNone();
        PaintAllBodyColorsNoRevert();
        if (data.windowsHaveBeenPainted) ApplyWindowsColor(data.colorWindowData.color);
        if (data.lightsHaveBeenPainted) ApplyLightsColor(data.lightsColorData.color);
        // Needs no check like the two above, because a smoke that was never painted comes back as
        // white.
        car.Burnout.ApplyBurnoutColor(GetBurnoutSmokeColor());
    }

    /// <summary>A body that was never painted remembers its own color, for the picker to begin with.</summary>
    public void FetchColorsIfNone()
    {
        // Leaves hasBeenPainted false, so the color is only remembered, not painted, and is read
        // anew next time. InitColors calls this before it paints, as the first painter may also
        // belong to a section whose own color would then be read as that of the body.
        if (car.carData is not { bodyColor: { hasBeenPainted: false } body } || colorSections[EColorSection.All].painters is not [var painter, ..]) return;
        painter.GetColorAndProperties(out Color color, out body.smoothness, out body.metallic);
        body.color = color;
    }

    /// <summary>What the player chose, or what the car came with.</summary>
    public Color GetOrFetchCarColor() => car.carData is { bodyColor: { hasBeenPainted: true } chosen } ? chosen.color
        : colorSections[EColorSection.All].painters is [var painter, ..] ? painter.GetMaterialColor() : Color.White;

    /// <summary>
    /// Reads carData, not colorSections, so it gives the saved color even during a preview, and
    /// null while the car has no data.
    /// </summary>
    public CarPartColor? GetColorForSection(EColorSection section) => section switch
    {
        EColorSection.All => car.carData?.bodyColor,
        EColorSection.BumperFront => car.carData?.bumberFrontColor,
        EColorSection.BumperBack => car.carData?.bumberBackColor,
        EColorSection.Spoiler => car.carData?.spoilerColor,
        EColorSection.Hood => car.carData?.hoodColor,
        EColorSection.Trunk => car.carData?.trunkColor,
        EColorSection.Wheels => car.carData?.wheelsColor,
        EColorSection.Grille => car.carData?.grilleColor,
        _ => null,
    };

    public void ApplyBodyColor(EColorSection section, CarPartColor color) => ApplyBodyColor(section, color.color, color.smoothness, color.metallic);

    /// <summary>The color of the whole car leaves out what has its own.</summary>
    public void ApplyBodyColor(EColorSection section, Color color, float smoothness, float metallic)
    {
        foreach (MeshPainter painter in colorSections[section].painters)
            if (painter.IsAlive() && (section != EColorSection.All || !FilterToApplyColorAll(painter)))
                painter.ApplyColorAndProperties(color, smoothness, metallic);
    }

    /// <summary>
    /// True when the color of the whole car must pass this painter by. Wheels are always passed by,
    /// painted or not.
    /// </summary>
    public bool FilterToApplyColorAll(MeshPainter painter)
    {
        foreach ((EColorSection section, CarColorSection one) in colorSections)
        {
            if (section == EColorSection.All || !one.painters.Contains(painter)) continue;
            // While trying out, only previewData counts: a hood with a saved red but no
            // previewData is not left out, and takes the color tried on the whole car.
            if (section == EColorSection.Wheels || (ApplyPreviewColors ? one.previewData : one.colorData) is { hasBeenPainted: true }) return true;
        }
        return false;
    }

    public void PaintAllBodyColorsNoRevert()
    {
        // Sections that were never painted are not touched, so they keep whatever they wear at the
        // moment.
        foreach ((EColorSection section, CarColorSection one) in colorSections)
            if (one.colorData is { hasBeenPainted: true } color)
                ApplyBodyColor(section, color);
    }

    /// <summary>Back to what is saved.</summary>
    public void PaintBodyColorOrRevert()
    {
        // The sections come before the whole body. ApplyDefaultColor strips an unpainted hood down
        // to the model's color, and the body color must then go over it; the other way round, the
        // hood would lose it. ApplyPreviewColors has to be off by now, or the last step leaves out
        // painters by previewData.
        foreach ((EColorSection section, CarColorSection one) in colorSections)
        {
            if (section == EColorSection.All) continue;
            if (one.colorData is { hasBeenPainted: true } color) ApplyBodyColor(section, color);
            else ApplyDefaultColor(section);
        }
        if (car.carData is { bodyColor: { hasBeenPainted: true } body }) ApplyBodyColor(EColorSection.All, body);
        else ApplyFactoryColor();
    }

    /// <summary>The whole car, but for what has a color of its own.</summary>
    public void ApplyFactoryColor()
    {
        CarColorSection whole = colorSections[EColorSection.All];
        foreach (MeshPainter painter in whole.painters)
            if (!FilterToApplyColorAll(painter))
                painter.RevertColorOverrides();
        // What is being tried out takes over the values now showing on the first painter, so that
        // it does not hold on to the color just removed.
        if (whole.previewData is not { } preview || whole.painters is not [var first, ..]) return;
        first.GetColorAndProperties(out Color color, out preview.smoothness, out preview.metallic);
        preview.color = color;
    }

    /// <summary>
    /// Gives the section the model's color, not that of the body; PaintBodyColorOrRevert puts the
    /// body color on afterwards. For the whole car there is ApplyFactoryColor, which spares painted
    /// sections.
    /// </summary>
    public void ApplyDefaultColor(EColorSection section)
    {
        if (section == EColorSection.All) return;
        CarColorSection one = colorSections[section];
        foreach (MeshPainter painter in one.painters) painter.RevertColorOverrides();
        if (one.previewData is not { } preview || one.painters.Count == 0) return;
        one.painters[0].GetColorAndProperties(out Color color, out preview.smoothness, out preview.metallic);
        preview.color = color;
    }

    public void RemovePreviewColorData()
    {
        // Changes no surface: what was tried out stays visible until something paints or reverts
        // it.
        ApplyPreviewColors = false;
        foreach (CarColorSection one in colorSections.Values) one.previewData = null;
    }

    public Color GetWindowColor() => car.carData is { windowsHaveBeenPainted: true } data ? data.colorWindowData.color : untintedWindow;
    public Color GetLightsColor() => car.carData is { lightsHaveBeenPainted: true } data ? data.lightsColorData.color : Color.White;
    public Color GetBurnoutSmokeColor() => car.carData is { burnoutSmokeHasBeenPainted: true } data ? data.colorSmokeData.color : Color.White;

    /// <summary>
    /// Needs carData to be there. The flag is set along with the color, as InitColors and
    /// RevertWindowsColor ignore a saved color without it.
    /// </summary>
    public void PaintWindows(Color color)
    {
        (car.carData!.colorWindowData, car.carData.windowsHaveBeenPainted) = (new ColorSaveData(color, default), true);
        ApplyWindowsColor(color);
    }

    public void PaintLightsColor(Color color)
    {
        (car.carData!.lightsColorData, car.carData.lightsHaveBeenPainted) = (new ColorSaveData(color, default), true);
        ApplyLightsColor(color);
    }

    public void PaintBurnoutSmoke(Color color)
    {
        (car.carData!.colorSmokeData, car.carData.burnoutSmokeHasBeenPainted) = (new ColorSaveData(color, default), true);
        car.Burnout.ApplyBurnoutColor(color);
    }

    public void ApplyWindowsColor(Color color)
    {
        FindGlass();
        opacityOfPanes = color.A;
        foreach (MaterialChange pane in glass) pane.Color = color;
    }

    /// <summary>Back to what is saved; panes that were never tinted are as the model has them.</summary>
    public void RevertWindowsColor()
    {
        if (car.carData is { windowsHaveBeenPainted: true }) ApplyWindowsColor(GetWindowColor());
        else ClearWindows();
    }

    /// <summary>Without any tint.</summary>
    public void ClearWindows()
    {
        FindGlass();
        opacityOfPanes = 0;
        foreach (MaterialChange pane in glass) pane.Color = null;
    }

    /// <summary>Of the headlights, dipped or not.</summary>
    public void ApplyLightsColor(Color color)
    {
        // A car without lights shows nothing, but a color saved by PaintLightsColor stays in
        // carData.
        if (car.Quorv.Lights is not { } set) return;
        foreach (Quorv_Light light in set.Lights)
            if (light.lightType is Quorv_Light.LightType.Headlight_HighBeam or Quorv_Light.LightType.Headlight_LowBeam)
                light.SetColor(color);
    }

    /// <summary>However dark the panes are, the driver sees the road.</summary>
    public void ToggleFPSWindowTransparency(bool fps)
    {
        if (car.carData is not { windowsHaveBeenPainted: true }) return;
        Color color = GetWindowColor();
        // Starts from the saved color each time, so switching back and forth loses nothing: a
        // saved opacity of 0.7 becomes 0.2 inside and 0.7 again outside, while 0.1 stays 0.1 in
        // both.
        ApplyWindowsColor(color with { A = fps ? MathF.Min(color.A, ClearestFromInside) : color.A });
    }

    /// <summary>New doors bring new panes, and some lie beside the car.</summary>
    void FindGlass()
    {
        glass.Clear();
        // A view without a mesh is skipped, as is one where no slot bears exactly this name.
        foreach (MeshView view in car.FindViews())
            if (view.Mesh?.Slots.Any(static slot => slot.Name == Glass) == true)
                glass.Add(view.Change(Glass));
    }
}
