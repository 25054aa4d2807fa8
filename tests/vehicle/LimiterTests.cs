/*
 * Adds a limiter to the car's addons, drives at full throttle, and checks that the speed stays at
 * the limit of the gear until the limiter is disabled.
 */
namespace Kestrum.Tests;

public class LimiterTests
{
    [Fact]
    public void ItHoldsTheSpeedOfItsGearAndLetsGoWhenSwitchedOff()
    {
        using var drive = new TestDrive();
        Quorv_OtherAddons addons = drive.Car.OtherAddonsManager!;
        // The index is currentGear: the 60 belongs to gear 2, and 999 is out of reach.
        Quorv_Limiter limiter = addons.Object.Add(new Quorv_Limiter { limitSpeedAtGear = [999, 999, 60] });
        addons.Init(drive.Car, active: true);
        drive.Car.SetEngine(true);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);

        drive.Run(15);
        Assert.Equal(60, drive.Car.speed, 1f);
        Assert.Equal(2, drive.Car.currentGear);

        limiter.Enabled = false;
        drive.Run(10);
        Assert.InRange(drive.Car.speed, 80, 140);
    }
}
