/*
 * Gives demo scripts their phrases for working on the car in the booth. Each verb looks up the
 * booth or car when its step runs, so a script should first wait with "booth", which passes once
 * the spawned car is there. Tools are then taken, strokes sent through the camera as the mouse
 * would send them, and coverage compared in percent. Verbs that only need a car fall back to the
 * world's main one.
 */
namespace Kestrum;

/// <summary>What demos can do in the <see cref="PaintBooth"/>.</summary>
static class PaintingVerbs
{
    const int StrokesPerSpot = 4, SpotsAcross = 16;

    /// <summary>
    /// The position is the number that Take expects, so this order has to match its tools: "gun"
    /// gives 2, the one that carries a color.
    /// </summary>
    static readonly string[] tools = ["lance", "polisher", "gun"];

    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Expect("booth", _ => Stage.Current.Scenes.FindFirst<PaintBooth>() is { Car: not null }, patience: 60),
        DemoVerb.Do("use the WORD", step => Booth.Take(Array.IndexOf(tools, step.Text))),
        new("stroke across THING", StrokeAcross),
        DemoVerb.Do("do all of THING", step => Booth.Finish(step.Text)),
        DemoVerb.Do("choose WORD TEXT", step => Choose(step.Text, step.OtherText)),
        DemoVerb.Do("lower and widen the car", _ => Lower(Car)),
        DemoVerb.Do("burn out", _ => Car.StartBurningOut()),
        DemoVerb.Do("stop burning out", _ => Car.StopBurningOut()),
        DemoVerb.Expect("THING done over NUMBER", step => Booth.CoverageOf(step.Text) * 100 > step.Number),
        DemoVerb.Expect("THING done under NUMBER", step => Booth.CoverageOf(step.Text) * 100 < step.Number),
    ];

    static PaintBooth Booth => Stage.Current.Scenes.FindFirst<PaintBooth>() ?? throw new DemoFailure("there is nothing to paint here");

    static CarView Car => Stage.Current.Scenes.FindFirst<PaintBooth>()?.Car ?? GameWorld.Self.mainCarView ?? throw new DemoFailure("there is no car here");

    /// <summary>As the player does on the screen for it.</summary>
    static void Choose(string what, string text)
    {
        CarView car = Car;
        if (!Color.TryParse(text, out Color color)) throw new DemoFailure($"'{text}' is no color");
        switch (what)
        {
            case "windows": car.PaintWindows(color); return;
            case "lights": car.PaintLightsColor(color); return;
            case "smoke": car.PaintBurnoutSmoke(color); return;
        }
        // Any other word has to name a section, in upper or lower case; Enum.Parse throws on an
        // unknown one.
        CarPartColor chosen = car.GetColorForSection(Enum.Parse<EColorSection>(what, ignoreCase: true))!;
        // Half of it is metal flakes.
        (chosen.color, chosen.hasBeenPainted, chosen.smoothness, chosen.metallic) = (color, true, 1, 0.5f);
        car.PaintAllBodyColorsNoRevert();
    }

    /// <summary>
    /// Takes the Y of both suspension ranges and writes all the data before the wheel colliders are
    /// adjusted from it.
    /// </summary>
    static void Lower(CarView car)
    {
        (CarData data, Vector2 front, Vector2 rear) = (car.carData!, car.minMaxSuspensionY, car.otherMinMaxSusppensionY);
        (data.frontSuspensionY, data.rearSuspensionY, data.camberF, data.camberR) = (front.Y, rear.Y, 5, 7);
        data.frontOffsetX = data.rearOffsetX = car.maxOffsetX;
        car.AdjustWheelColliders();
    }

    /// <summary>Once, at half its height.</summary>
    static IEnumerator<Wait> StrokeAcross(DemoStep step)
    {
        PaintCanvas canvas = Booth.CanvasOf(step.Text);
        Bounds bounds = canvas.Object.Get<MeshView>()!.Mesh!.Bounds;
        // Flat panels are crossed along X, upright ones along Z: at 0.2 high and 1 long in Z, 0.2
        // < 0.5 picks X.
        Vector3 way = bounds.Size.Y < bounds.Size.Z / 2 ? bounds.Size with { Y = 0, Z = 0 } : bounds.Size with { X = 0, Y = 0 };
        for (int i = 0; i <= SpotsAcross; i++)
        {
            // Runs from 0.42 through 0 at the eighth step to -0.42, which leaves 8 % of the length
            // free at both ends. The pixel is worked out anew for each spot, as Stroke casts its
            // ray back from the screen.
            Vector3 pixel = Booth.Stage.Drawing.Camera!.ToScreen(canvas.Transform.PointToWorld(bounds.Center + way * (0.42f - 0.84f * i / SpotsAcross)));
            for (int stroke = 0; stroke < StrokesPerSpot; stroke++) Booth.Stroke(new Vector2(pixel.X, pixel.Y));
            yield return Wait.Frame;
        }
    }
}
