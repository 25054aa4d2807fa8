namespace Kestrum;

/// <summary>The color of the headlights. They are on while it is chosen.</summary>
public sealed class LightsPage : ColorPage
{
    protected override int Price => World.economy.carLightsPaintCost;
    protected override CarPartColor Tried { get; } = new();

    protected override void Begin()
    {
        Tried.color = Car.GetLightsColor();
        Car.ForceTurnOnLights();
        base.Begin();
    }

    protected override void Apply() => Car.ApplyLightsColor(Tried.color);
    protected override void Keep() => Car.PaintLightsColor(Tried.color);
    protected override void TakeBack() => Car.ApplyLightsColor(Car.GetLightsColor());
    protected override void End() => Car.ForceTurnOffLights();
}
