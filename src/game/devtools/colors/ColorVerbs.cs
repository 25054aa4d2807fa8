/*
 * Offers demo steps that paint a car, lower it or let it burn its tyres. Each looks the car up
 * anew through Car, so no step keeps one from an earlier scene.
 */
namespace Kestrum;

/// <summary>What demos can do in the <see cref="ColorBooth"/>.</summary>
[DemoVerbs]
static class ColorVerbs
{
    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Expect("booth", _ => Stage.Current.Scenes.FindFirst<ColorBooth>() is { Car: not null }, patience: 60),
        DemoVerb.Do("choose WORD TEXT", step => Choose(step.Text, step.OtherText), EStepKind.Staged),
        DemoVerb.Do("lower and widen the car", _ => Lower(Car), EStepKind.Staged),
        DemoVerb.Do("burn out", _ => Car.Burnout.StartBurningOut(), EStepKind.Staged),
        DemoVerb.Do("stop burning out", _ => Car.Burnout.StopBurningOut(), EStepKind.Staged),
    ];

    /// <summary>
    /// The booth's car comes first, then the player's main car, so the steps work outside the booth
    /// too.
    /// </summary>
    static CarView Car => Stage.Current.Scenes.FindFirst<ColorBooth>()?.Car ?? GameWorld.Self.mainCarView ?? throw new DemoFailure("there is no car here");

    /// <summary>As the player does on the screen for it.</summary>
    static void Choose(string what, string text)
    {
        CarView car = Car;
        if (!Color.TryParse(text, out Color color)) throw new DemoFailure($"'{text}' is no color");
        // These three have paint methods of their own and return at once. Any other word has to
        // name an EColorSection, in upper or lower case; Enum.Parse throws on an unknown one.
        switch (what)
        {
            case "windows": car.Colors.PaintWindows(color); return;
            case "lights": car.Colors.PaintLightsColor(color); return;
            case "smoke": car.Colors.PaintBurnoutSmoke(color); return;
        }
        CarPartColor chosen = car.Colors.GetColorForSection(Enum.Parse<EColorSection>(what, ignoreCase: true))!;
        // Half of it is metal flakes.
        (chosen.color, chosen.hasBeenPainted, chosen.smoothness, chosen.metallic) = (color, true, 1, 0.5f);
        // Follows the change to the section's color, since it paints the body from those.
        car.Colors.PaintAllBodyColorsNoRevert();
    }

    /// <summary>
    /// Takes the Y of each suspension and offset pair, with fixed cambers of 5 and 7, and adjusts
    /// the wheel colliders once all values are written.
    /// </summary>
    static void Lower(CarView car)
    {
        (CarData data, Vector2 front, Vector2 rear) = (car.carData!, car.Wheels.minMaxSuspensionY, car.Wheels.otherMinMaxSusppensionY);
        (data.frontSuspensionY, data.rearSuspensionY, data.camberF, data.camberR) = (front.Y, rear.Y, 5, 7);
        (data.frontOffsetX, data.rearOffsetX) = (car.Wheels.frontOffsets.Y, car.Wheels.rearOffsets.Y);
        car.Wheels.AdjustWheelColliders();
    }
}
