/*
 * Tries colors on the headlights, with their strength kept as the alpha of the same color. Fetch
 * reads the car's color into Tried, picker and slider change it, and Apply shows it through
 * Car.Colors. Keep paints it for good, and TakeBack applies what GetLightsColor returns. Begin
 * forces the lights on and the glare to full; End takes the glare back, and the lights too unless
 * LightsStayOn is set.
 */
namespace Kestrum;

/// <summary>The color of the headlights and how strong they are. They are on while it is chosen.</summary>
public sealed class LightsPage : ColorPage
{
    /// <summary>Enough to find the way home.</summary>
    const float Weakest = 0.25f;

    [Authored] Slider strength = null!;

    protected override int Price => World.economy.carLightsPaintCost;
    protected override bool ShowsOnWholeCar => false;
    protected override CarPartColor Tried { get; } = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        (strength.Min, strength.Max) = (Weakest, 1);
        // Replaces only the alpha, as the picker's handler replaces all but the alpha, so neither
        // control undoes the other.
        strength.Changed.Add(value =>
        {
            Tried.color = (Color)Tried.color with { A = value };
            Change();
        });
    }

    protected override void Fetch() => Tried.color = Car.Colors.GetLightsColor();

    protected override void Begin()
    {
        Car.Lights.ForceTurnOnLights();
        Screen.SetGlare(isFull: true);
        base.Begin();
    }

    protected override void ShowValues()
    {
        base.ShowValues();
        strength.Put(Tried.color.a);
    }

    protected override void Apply() => Car.Colors.ApplyLightsColor(Tried.color);
    protected override void Keep() => Car.Colors.PaintLightsColor(Tried.color);
    protected override void TakeBack() => Car.Colors.ApplyLightsColor(Car.Colors.GetLightsColor());

    protected override void End()
    {
        Screen.SetGlare(isFull: false);
        if (!Screen.LightsStayOn) Car.Lights.ForceTurnOffLights();
    }
}
