/*
 * Sets light flags and driver input on a test car, lets the simulation step, and reads back what
 * the lamps show. One test follows brake lamps and indicators by their cached intensity. The other
 * follows the glow of a bumper that is attached later, for which Lights.Init is called again.
 */
using Kestrum.Platform;
using static Kestrum.Quorv_Light;

namespace Kestrum.Tests;

public class LampTests
{
    [Fact]
    public void LampsTellWhatTheDriverDoes()
    {
        using var drive = new TestDrive();
        Quorv_CarController car = drive.Car;
        float Shown(LightType type)
        {
            // A step must pass before a new flag can show in the cached intensity, so reading a
            // lamp also moves the time on by Yard.Step.
            drive.Run(Yard.Step);
            return car.Lights!.Lights.First(light => light.lightType == type).cachedIntensity;
        }
        car.Inputs!.autoReverse = false; // it would hold the standing car by its brake
        drive.Run(1);
        Assert.Equal(0, Shown(LightType.Brakelight));
        car.LightsFlags.lowBeamHeadlights = true;
        Assert.Equal(0, Shown(LightType.Brakelight));
        car.LightsFlags.highBeamHeadlights = true;
        // The low beam flag alone left the brake lamp at 0; with the high beam flag it glows
        // faintly, and the brake raises it to 1.
        Assert.Equal(0.325f, Shown(LightType.Brakelight));
        drive.Driver.brakeInput = 1;
        drive.Run(0.5f);
        Assert.Equal(1, Shown(LightType.Brakelight));

        car.LightsFlags.indicatorsLeft = true;
        drive.Run(0.3f);
        Assert.Equal((1, 0), (Shown(LightType.IndicatorLeftLight), Shown(LightType.IndicatorRightLight)));
        (car.LightsFlags.indicatorsLeft, car.LightsFlags.indicatorsRight) = (false, true);
        drive.Run(0.3f); // the other side goes on where the first one was
        Assert.Equal((0, 0), (Shown(LightType.IndicatorLeftLight), Shown(LightType.IndicatorRightLight)));
        // The blinking does not restart with the other side: lit at about 0.3 s, dark at about 0.6
        // s, lit again at about 1.1 s.
        drive.Run(0.5f);
        Assert.Equal(1, Shown(LightType.IndicatorRightLight));
    }

    [Fact]
    public void FogLightsOfABoughtBumperShineWithTheHeadlights()
    {
        using var drive = new TestDrive();
        Quorv_CarController car = drive.Car;
        SceneObject bumper = drive.Stage.Content.Template("models/kits/street bumper front").Spawn(car.VisibleRoot);
        bumper.Name = "bumper front";
        MaterialChange glass = bumper.Get<MeshView>()!.Change("reflector");
        car.Lights!.Init(car, active: true);
        drive.Run(Yard.Step);
        Assert.Null(glass.Glow);
        car.LightsFlags.highBeamHeadlights = true;
        drive.Run(Yard.Step);
        Assert.NotNull(glass.Glow);
    }
}
