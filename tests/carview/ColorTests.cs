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
        Color own = ColorOf("hood");
        CarPartColor hood = car.View.carData!.hoodColor, body = car.View.carData.bodyColor;
        (hood.color, hood.hasBeenPainted) = (red, true);
        (body.color, body.hasBeenPainted) = (blue, true);
        car.View.PaintAllBodyColorsNoRevert();
        Assert.Equal((red, blue), (ColorOf("hood"), ColorOf("door fl")));

        hood.hasBeenPainted = false;
        car.View.ApplyDefaultColor(EColorSection.Hood);
        Assert.Equal(own, ColorOf("hood"));

        Color ColorOf(string place)
        {
            car.Part(place)._painter!.GetColorAndProperties(out Color color, out _, out _);
            return color;
        }
    }
}
