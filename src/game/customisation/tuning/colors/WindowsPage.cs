namespace Kestrum;

/// <summary>Tinted panes: their color, and how much one still sees through them.</summary>
public sealed class WindowsPage : ColorPage
{
    [Authored] Slider opacity = null!;

    protected override int Price => World.economy.windowTintCost;
    protected override CarPartColor Tried { get; } = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        opacity.Changed.Add(value =>
        {
            Tried.color = (Color)Tried.color with { A = value };
            Change();
        });
    }

    protected override void Begin()
    {
        Tried.color = Car.GetWindowColor();
        base.Begin();
    }

    protected override void ShowValues()
    {
        base.ShowValues();
        opacity.Put(Tried.color.a);
    }

    protected override void Apply() => Car.ApplyWindowsColor(Tried.color);
    protected override void Keep()
    {
        Car.PaintWindows(Tried.color);
        World.happenings.Tell(What.WindowsTinted, Car.carId.ToString());
    }

    protected override void TakeBack() => Car.RevertWindowsColor();
}
