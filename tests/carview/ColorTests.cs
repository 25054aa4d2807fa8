/*
 * Checks how a car's colors are painted, previewed, taken back and saved. The tests change the
 * CarPartColor entries in carData, let View.Colors apply them, and read the result from a part's
 * painter through GetColorAndProperties. hasBeenPainted goes with the color: it tells the player's
 * paint from the factory's.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ColorTests
{
    static readonly Color red = new(1, 0, 0), blue = new(0, 0, 1);

    [Fact]
    public void APaintedHoodKeepsItsColorUntilThePlayerTakesItBack()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        Color own = Of(car, "hood");
        // Both are the entries of carData themselves, so what is set on them here is what the
        // paint calls below read.
        CarPartColor hood = car.View.carData!.hoodColor, body = car.View.carData.bodyColor;
        (hood.color, hood.hasBeenPainted) = (red, true);
        (body.color, body.hasBeenPainted) = (blue, true);
        car.View.Colors.PaintAllBodyColorsNoRevert();
        Assert.Equal((red, blue), (Of(car, "hood"), Of(car, "door fl")));

        // Just the flag is cleared and the red stays in hood.color, so it is the flag that brings
        // the factory color back.
        hood.hasBeenPainted = false;
        car.View.Colors.ApplyDefaultColor(EColorSection.Hood);
        Assert.Equal(own, Of(car, "hood"));

        body.hasBeenPainted = false;
        car.View.Colors.ApplyFactoryColor();
        Assert.Equal(own, Of(car, "door fl"));
    }

    // What is tried on the screen for colors shows at once, and is gone without a trace when the player leaves.
    [Fact]
    public void APreviewCountsUntilItIsTakenBack()
    {
        using var car = new CarInPieces(ECarID.Magpie);
        (Color own, Color ownHood) = (Of(car, "door fl"), Of(car, "hood"));
        CarPartColor hood = car.View.carData!.hoodColor;
        (hood.color, hood.hasBeenPainted) = (red, true);
        car.View.Colors.PaintAllBodyColorsNoRevert();

        car.View.Colors.ApplyPreviewColors = true;
        // With preview data of its own in each section, the red that was painted on the hood is
        // not overwritten by the blue.
        foreach (CarColorSection section in car.View.Colors.colorSections.Values) section.previewData = new CarPartColor();
        car.View.Colors.ApplyBodyColor(EColorSection.All, blue, smoothness: 1, metallic: 0);
        Assert.Equal((blue, blue), (Of(car, "door fl"), Of(car, "hood")));

        car.View.Colors.RemovePreviewColorData();
        car.View.Colors.PaintBodyColorOrRevert();
        // The door goes back to the factory color and the hood to red, because the player had
        // painted the hood but not the body.
        Assert.Equal((own, red), (Of(car, "door fl"), Of(car, "hood")));
        Assert.Equal(own, ownHood);
    }

    // Whoever looks at the hood, or at the panes, has not decided anything by that.
    [Fact]
    public void ALookAtOtherPagesAndPartsChangesNothingOfWhatIsTried()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        float own = MetalOf("door fl");
        DecalsUI screen = car.Stage.Content.Template("ui/tuning/tuning").Spawn<DecalsUI>()!;
        screen.Show(car.View, camera: null);
        Slider metal = screen.Object.FindBelow("metal")!.GetInTree<Slider>()!;

        metal.Value = 0.7f;
        Choose("hood");
        Choose("whole");
        // The 0.7 tried before is replaced by 0.3 for the whole car. Opening the tint and then the
        // body must leave 0.3 in both parts and on the slider.
        metal.Value = 0.3f;
        Choose("tint");
        Assert.Equal((0.3f, 0.3f), (MetalOf("door fl"), MetalOf("hood")));
        Choose("body");
        Assert.Equal(0.3f, metal.Value);

        // Nothing was confirmed, so hiding the screen has to take the preview back.
        screen.Hide();
        Assert.Equal((own, own), (MetalOf("door fl"), MetalOf("hood")));

        void Choose(string name) => screen.Object.FindBelow(name)!.Get<Toggle>()!.IsOn = true;
        float MetalOf(string place)
        {
            car.Part(place)._painter!.GetColorAndProperties(out _, out _, out float metallic);
            return metallic;
        }
    }

    [Fact]
    public void TheNextDayTheCarHasTheColorsOfThePlayerAndSoHaveItsLooseParts()
    {
        PlayerCarsData saves;
        using (var car = new CarInPieces(ECarID.Clerk))
        {
            saves = car.Saves;
            CarPartColor body = car.View.carData!.bodyColor;
            (body.color, body.smoothness, body.metallic, body.hasBeenPainted) = (blue, 0.5f, 0.25f, true);
            // The body's color is written into the data by hand, while the windows rely on
            // PaintWindows to save what it paints.
            car.View.Colors.PaintWindows(red);
        }
        using var again = new CarInPieces(ECarID.Clerk, saves);

        // No paint call comes before this, so the second car must have applied the saved colors
        // while it was being built.
        again.Part("door fl")._painter!.GetColorAndProperties(out Color color, out float smoothness, out float metallic);
        Assert.Equal((blue, 0.5f, 0.25f), (color, smoothness, metallic));
        Assert.Equal(red, again.Part("windshield").Object.Get<MeshView>()!.Change("glass").Color);
    }

    static Color Of(CarInPieces car, string place)
    {
        car.Part(place)._painter!.GetColorAndProperties(out Color color, out _, out _);
        return color;
    }
}
