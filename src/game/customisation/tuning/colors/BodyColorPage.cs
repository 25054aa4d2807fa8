/*
 * Paints the body of the car by sections, working on the preview data that each entry of
 * colorSections holds. Fetch prepares the previews and Begin opens the first tab; from then on a
 * tab's Chosen event runs Choose, which decides whose preview Tried is. Picker, sliders and
 * buttons change previews and show them on the car. Keep copies the previews into the saved data,
 * while TakeBack drops them and repaints.
 */
namespace Kestrum;

/// <summary>The paint: of the whole car, or of one part of it that is to be different.</summary>
public sealed class BodyColorPage : ColorPage
{
    [Authored] Slider smoothness = null!, metallic = null!;
    [Authored] List<ColorSectionTab> sections = [];

    /// <summary>Brings a part back into the color of the car, or all parts at once.</summary>
    [Authored] MyButton syncBtn = null!;

    /// <summary>Back to what the factory made of it: the color of the car, or bare black bumpers.</summary>
    [Authored] MyButton stockBtn = null!;

    [Authored] LocalizedTextPrinter lid = null!;

    ColorSectionTab? chosen;

    protected override int Price => World.economy.carPaintCost;
    /// <summary>
    /// This is the live preview of the first section, not a copy, so writing to it edits the
    /// preview itself. It needs Fetch to have run, which creates missing previews.
    /// </summary>
    protected override CarPartColor Tried => Car.Colors.colorSections[Sections[0]].previewData!;

    /// <summary>
    /// Until a tab has been chosen, the first one counts. Both the list of tabs and the sections of
    /// the tab in use must not be empty, since their first entry is read without a check.
    /// </summary>
    IReadOnlyList<EColorSection> Sections => chosen?.sections ?? sections[0].sections;
    protected override bool ShowsOnWholeCar => IsWhole;
    bool IsWhole => Sections[0] == EColorSection.All;

    protected override void OnCreated()
    {
        base.OnCreated();
        smoothness.Changed.Add(value => Set(color => color.smoothness = value));
        metallic.Changed.Add(value => Set(color => color.metallic = value));
        syncBtn.AddMainCallback(SyncColors);
        stockBtn.AddMainCallback(TakePaintOff);
        foreach (ColorSectionTab tab in sections) tab.Chosen += Choose;
    }

    protected override void Fetch()
    {
        Car.Colors.FetchColorsIfNone();
        foreach (CarColorSection section in Car.Colors.colorSections.Values)
        {
            section.previewData ??= new CarPartColor();
            // A section with saved data starts again from it; one without keeps whatever its
            // preview already held.
            if (section.colorData is { } saved) section.previewData.CopyFrom(saved);
        }
        Car.Colors.ApplyPreviewColors = true;
    }

    protected override void Begin()
    {
        foreach (ColorSectionTab tab in sections) tab.Object.Active = tab.sections.Exists(section => Car.Colors.colorSections[section].HasAnything());
        lid.TranslatePrintNow(lid.textIdOnAwake = Car.trunk is { isOpenBed: true } ? "section_tailgate" : "section_trunk");
        // Opening raises Chosen even if the toggle was on already, so the tab of the last visit is
        // replaced before base.Begin shows values. The camera ends where base.Begin puts it, not
        // at the tab's view.
        sections[0].Open();
        base.Begin();
        World.happenings.Tell(What.PaintingBegun, Car.carId.ToString());
    }

    protected override void ShowValues()
    {
        base.ShowValues();
        smoothness.Put(Tried.smoothness);
        metallic.Put(Tried.metallic);
    }

    /// <summary>
    /// Tried is itself the preview of the first section and needs no copy. With two sections in a
    /// tab, the second takes over the values of the first, and then both are applied.
    /// </summary>
    protected override void Apply()
    {
        Tried.hasBeenPainted = true;
        foreach (EColorSection section in Sections)
        {
            CarPartColor color = Car.Colors.colorSections[section].previewData!;
            if (color != Tried) color.CopyFrom(Tried);
            Car.Colors.ApplyBodyColor(section, color);
        }
    }

    protected override void Keep()
    {
        // Read before the previews are copied, so that the event is told only when the car goes
        // from unpainted to painted, not at each later repaint.
        bool isFirst = !Car.carData!.bodyColor.hasBeenPainted;
        foreach (CarColorSection section in Car.Colors.colorSections.Values) section.colorData?.CopyFrom(section.previewData!);
        Car.Colors.PaintAllBodyColorsNoRevert();
        if (isFirst && Car.carData.bodyColor.hasBeenPainted) World.happenings.Tell(What.CarPainted, Car.carId.ToString());
    }

    protected override void TakeBack()
    {
        // The previews go first, so that the repaint runs without them.
        Car.Colors.RemovePreviewColorData();
        Car.Colors.PaintBodyColorOrRevert();
    }

    protected override void End()
    {
        if (!DidUpdateAnyValue) Car.Colors.RemovePreviewColorData();
    }

    void Choose(ColorSectionTab tab)
    {
        chosen = tab;
        if (tab.view != default) Screen.Camera?.SetTargetCoords(tab.view);
        else Screen.ShowWholeCar();
        // A part that is as the car begins with that color.
        if (!Tried.hasBeenPainted)
        {
            // A section whose first painter is a PlainPainter starts from the look it has now, any
            // other from the preview of the whole car. The color passes through a local because an
            // out argument must have exactly the type Color.
            if (Car.Colors.colorSections[Sections[0]].painters is [PlainPainter plain, ..])
            {
                plain.GetColorAndProperties(out Color color, out Tried.smoothness, out Tried.metallic);
                Tried.color = color;
            }
            else Tried.CopyFrom(Car.Colors.colorSections[EColorSection.All].previewData!);
            // Only looked at, it goes on in the color of the car.
            Tried.hasBeenPainted = false;
        }
        // For the whole car there is something to bring back only if the first section of another
        // tab has been painted.
        syncBtn.Object.Active = !IsWhole || sections.Exists(other => other != tab && Car.Colors.colorSections[other.sections[0]].previewData is { hasBeenPainted: true });
        stockBtn.Object.Active = IsWhole || Sections.Any(section => CameWithoutPaint(Car.Colors.colorSections[section]));
        ShowValues();
    }

    /// <summary>
    /// Only the first painter counts; a section with no painters gives false.
    /// </summary>
    static bool CameWithoutPaint(CarColorSection section) => section.painters is [PlainPainter, ..];

    /// <summary>Off the whole car with all its parts, or off one of them.</summary>
    void TakePaintOff()
    {
        IEnumerable<EColorSection> bare = IsWhole ? Car.Colors.colorSections.Keys : Sections;
        // Two passes, so that no section gets its default color while another one still counts as
        // painted.
        foreach (EColorSection section in bare) Car.Colors.colorSections[section].previewData!.hasBeenPainted = false;
        foreach (EColorSection section in bare) Car.Colors.ApplyDefaultColor(section);
        if (IsWhole) Car.Colors.ApplyFactoryColor();
        // Change would not do here: it calls Apply, which marks the section as painted again.
        HasTried();
        ShowValues();
    }

    void Set(Action<CarPartColor> change)
    {
        change(Tried);
        Change();
    }

    /// <summary>Wheels keep theirs: they never were in the color of the car.</summary>
    void SyncColors()
    {
        CarPartColor whole = Car.Colors.colorSections[EColorSection.All].previewData!;
        foreach ((EColorSection section, CarColorSection one) in Car.Colors.colorSections)
        {
            // For the whole car this passes all sections but All and Wheels; for a part, only
            // those of the chosen tab.
            if (section is EColorSection.All || (IsWhole ? section == EColorSection.Wheels : !Sections.Contains(section))) continue;
            one.previewData!.CopyFrom(whole);
            // Set after the copy, so that the flag of the whole car does not decide. Wheels and
            // parts that came without paint need a color of their own to look like the car, so
            // they count as painted; the others do not.
            one.previewData.hasBeenPainted = section == EColorSection.Wheels || CameWithoutPaint(one);
            Car.Colors.ApplyBodyColor(section, one.previewData);
        }
        HasTried();
        ShowValues();
    }
}
