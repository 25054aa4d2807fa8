namespace Kestrum;

/// <summary>The flashing lights on the car: the color of each side, and how fast it flashes. They flash while one chooses.</summary>
public sealed class StrobesPage : ColorPage
{
    const float FlashDurMin = 0.05f, FlashDurMax = 1;

    [Authored] Stepper which = null!;
    [Authored] Slider flash = null!, pause = null!;

    /// <summary>The other one of its two sides.</summary>
    [Authored] Toggle otherSide = null!;
    [Authored] MyButton copyBtn = null!;

    readonly List<StrobeSettings> before = [];
    bool wasOn;

    protected override int Price => World.economy.strobeLightColorCost;
    protected override CarPartColor Tried { get; } = new();

    public override string? ObstacleOf(CarView car) => car.strobeLight.HasStrobes() ? null : "tuning_none_fitted";

    IReadOnlyList<StrobeLightView> Strobes => Car.strobeLight.Strobes;
    StrobeLightView Strobe => Strobes[which.Value];
    StrobeSettings Settings => Strobe.data!.settings;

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

    protected override void Begin()
    {
        before.Clear();
        foreach (StrobeLightView strobe in Strobes)
        {
            var copy = new StrobeSettings();
            copy.Copy(strobe.data!.settings);
            before.Add(copy);
        }
        which.Options = [.. Enumerable.Range(1, Strobes.Count).Select(static number => $"{number}")];
        which.SetQuietly(Math.Clamp(which.Value, 0, Strobes.Count - 1));
        which.Object.Active = copyBtn.Object.Active = Strobes.Count > 1;
        wasOn = Car.strobeLight.isActive;
        Car.strobeLight.On();
        base.Begin();
    }

    protected override void ShowValues()
    {
        otherSide.Object.Active = Strobe.left != null;
        bool isOther = otherSide.IsOn && Strobe.left != null;
        Tried.color = isOther ? Settings.hasColorOverrideOther ? Settings.colorOther : Strobe.colorLeft : Settings.hasColorOverrideMain ? Settings.colorMain : Strobe.colorRight;
        base.ShowValues();
        flash.Put(Settings.flashDuration);
        pause.Put(Settings.gapDuration);
    }

    protected override void Apply()
    {
        if (otherSide.IsOn && Strobe.left != null) (Settings.colorOther, Settings.hasColorOverrideOther) = (Tried.color, true);
        else (Settings.colorMain, Settings.hasColorOverrideMain) = (Tried.color, true);
    }

    protected override void TakeBack()
    {
        for (int i = 0; i < before.Count; i++) Strobes[i].data!.settings.Copy(before[i]);
    }

    protected override void End()
    {
        if (!wasOn) Car.strobeLight.Off();
    }

    void Set(Action<StrobeSettings> change)
    {
        change(Settings);
        HasTried();
    }

    void CopyToAll()
    {
        foreach (StrobeLightView strobe in Strobes)
            if (strobe != Strobe)
                strobe.data!.settings.Copy(Settings);
        HasTried();
    }
}
