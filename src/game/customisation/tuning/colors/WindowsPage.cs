/*
 * Tries a tint on the windows, with the opacity kept as the alpha of the color. Picker and slider
 * lead to Apply, which shows the tint; the stock button clears the panes instead. The flag isClear
 * remembers which of the two came last, and Keep goes by it.
 */
namespace Kestrum;

/// <summary>Tinted panes: their color, and how much one still sees through them.</summary>
public sealed class WindowsPage : ColorPage
{
    [Authored] Slider opacity = null!;

    /// <summary>Takes all tint off.</summary>
    [Authored] MyButton stockBtn = null!;

    /// <summary>
    /// True from a press of the stock button until the next Apply or Fetch.
    /// </summary>
    bool isClear;

    protected override int Price => World.economy.windowTintCost;
    protected override CarPartColor Tried { get; } = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        stockBtn.AddMainCallback(() =>
        {
            isClear = true;
            Car.Colors.ClearWindows();
            // Only HasTried, because Change would also call Apply, which lays the tint on again
            // and resets isClear.
            HasTried();
        });
        opacity.Changed.Add(value =>
        {
            Tried.color = (Color)Tried.color with { A = value };
            Change();
        });
    }

    protected override void Fetch()
    {
        isClear = false;
        Tried.color = Car.Colors.GetWindowColor();
    }

    protected override void ShowValues()
    {
        base.ShowValues();
        opacity.Put(Tried.color.a);
    }

    protected override void Apply()
    {
        isClear = false;
        Car.Colors.ApplyWindowsColor(Tried.color);
    }

    protected override void Keep()
    {
        // Cleared panes are kept by taking back the painted mark; no tint is stored and no event
        // is told.
        if (isClear)
        {
            Car.carData!.windowsHaveBeenPainted = false;
            return;
        }
        Car.Colors.PaintWindows(Tried.color);
        World.happenings.Tell(What.WindowsTinted, Car.carId.ToString());
    }

    protected override void TakeBack() => Car.Colors.RevertWindowsColor();
}
