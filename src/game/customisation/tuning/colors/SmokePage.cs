/*
 * Tries colors on tire smoke while the car burns out. Begin starts the burnout, and End stops it
 * unless SmokeStaysOn is set; in between, Apply colors the running smoke and Keep stores the
 * color.
 */
namespace Kestrum;

/// <summary>The color of the smoke from the tires, which spin meanwhile.</summary>
public sealed class SmokePage : ColorPage
{
    protected override int Price => World.economy.burnoutPaintCost;
    protected override bool ShowsOnWholeCar => false;
    protected override CarPartColor Tried { get; } = new();

    /// <summary>
    /// A car without an Assembler also counts as lacking wheels, since null is not true.
    /// </summary>
    public override string? ObstacleOf(CarView car) => car.Assembler?.Progress.AllWheelsInstalled() == true ? null : RLM.Translate("tuning_no_wheels");

    protected override void Fetch() => Tried.color = Car.Colors.GetBurnoutSmokeColor();

    protected override void Begin()
    {
        Car.Burnout.StartBurningOut();
        // Applied directly and not through Change, so that opening the page does not count as a
        // try.
        Apply();
        base.Begin();
    }

    protected override void Apply() => Car.Burnout.ApplyBurnoutColor(Tried.color);
    protected override void Keep() => Car.Colors.PaintBurnoutSmoke(Tried.color);
    protected override void TakeBack() => Car.Burnout.ApplyBurnoutColor(Car.Colors.GetBurnoutSmokeColor());

    protected override void End()
    {
        if (!Screen.SmokeStaysOn) Car.Burnout.StopBurningOut();
    }
}
