namespace Kestrum;

/// <summary>The flashing lights on the car: the color of each side, and how fast it flashes. The chosen one flashes meanwhile.</summary>
public sealed class StrobesPage : ColorPage
{
    const float FlashDurMin = 0.05f, FlashDurMax = 1;

    [Authored] Stepper which = null!;
    [Authored] Slider flash = null!, pause = null!;

    /// <summary>The other one of its two sides.</summary>
    [Authored] Toggle otherSide = null!;
    [Authored] MyButton copyBtn = null!;

    /// <summary>All of a light that was taken along, with the color under which it is known.</summary>
    readonly StrobeSettings strobeCopied = new();
    CarPartColor? copiedWith;

    protected override int Price => World.economy.strobeLightColorCost;
    protected override CarPartColor Tried { get; } = new();

    public override string? ObstacleOf(CarView car) => car.Accessories.strobeLight.HasStrobes() ? null : RLM.Translate("tuning_none_fitted");

    StrobeLightController Strobes => Car.Accessories.strobeLight;
    StrobeLightView Strobe => Strobes.GetStrobe(which.Value)!;
    bool IsMain => !otherSide.IsOn || !Strobe.doubleSided;

    protected override void OnCreated()
    {
        base.OnCreated();
        which.Changed.Add(_ => ShowValues());
        otherSide.Changed.Add(_ => ShowValues());
        flash.Changed.Add(value => Set(settings => settings.flashDuration = value));
        pause.Changed.Add(value => Set(settings => settings.gapDuration = value));
        copyBtn.AddMainCallback(CopyToAll);
        (flash.Min, flash.Max, pause.Min, pause.Max) = (FlashDurMin, FlashDurMax, FlashDurMin, FlashDurMax);
    }

    protected override void Fetch() => Strobes.CacheAllStrobeSettingsAndSetPreview();

    protected override void Begin()
    {
        Strobes.On();
        which.Options = [.. Enumerable.Range(1, Strobes.StrobesCount).Select(static number => $"{number}")];
        which.SetQuietly(Math.Clamp(which.Value, 0, Strobes.StrobesCount - 1));
        which.Object.Active = copyBtn.Object.Active = Strobes.StrobesCount > 1;
        base.Begin();
    }

    protected override void ShowValues()
    {
        Strobes.IgnoreAllExcept(Strobe);
        otherSide.Object.Active = Strobe.doubleSided;
        Tried.color = Strobe.GetColor(IsMain);
        base.ShowValues();
        flash.Put(Strobe.cachedSettings!.flashDuration);
        pause.Put(Strobe.cachedSettings.gapDuration);
    }

    protected override void Apply() => Strobes.SetColor(Strobe, Tried.color, IsMain);

    protected override void SampleColor()
    {
        base.SampleColor();
        strobeCopied.Copy(Strobe.cachedSettings!);
        copiedWith = Screen.Sample;
    }

    /// <summary>Another light becomes the same, with both its sides and its times; from a page without lights comes only a color.</summary>
    protected override void WriteColor()
    {
        if (Screen.Sample != copiedWith)
        {
            base.WriteColor();
            return;
        }
        Strobe.cachedSettings!.Copy(strobeCopied);
        HasTried();
        ShowValues();
    }

    /// <summary>He may go on from there.</summary>
    protected override void Keep()
    {
        Strobes.StopPreviewMode(true);
        Strobes.CacheAllStrobeSettingsAndSetPreview();
        Strobes.IgnoreAllExcept(Strobe);
    }

    protected override void TakeBack() => Strobes.StopPreviewMode(false);

    protected override void End()
    {
        if (!DidUpdateAnyValue) Strobes.StopPreviewMode(false);
        Strobes.StopEdit();
    }

    void Set(Action<StrobeSettings> change)
    {
        change(Strobe.cachedSettings!);
        HasTried();
    }

    void CopyToAll()
    {
        for (int i = 0; i < Strobes.StrobesCount; i++)
            if (Strobes.GetStrobe(i) is { } other && other != Strobe)
                other.cachedSettings!.Copy(Strobe.cachedSettings!);
        HasTried();
    }
}
