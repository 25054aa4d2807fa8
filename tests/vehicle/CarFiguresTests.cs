/*
 * Drives each listed car at full throttle from a standstill and compares its time to 100 km/h and
 * its top speed with the given figures.
 */
using Xunit.Abstractions;

namespace Kestrum.Tests;

/// <summary>What stands on a car's card is what it does on the road.</summary>
public class CarFiguresTests(ITestOutputHelper output)
{
    /// <summary>
    /// A share, not a speed: 155 km/h may turn out as anything from 151.9 to 158.1.
    /// </summary>
    const float Tolerance = 0.02f;

    [Theory]
    [InlineData(ECarID.Clerk, 155, 14.5f)]
    [InlineData(ECarID.Pip, 150, 14)]
    [InlineData(ECarID.FirstRaceTutorCar, 130, 18)]
    [InlineData(ECarID.Turnip, 160, 13)]
    [InlineData(ECarID.Parson, 175, 12)]
    [InlineData(ECarID.Magpie, 200, 9.5f)]
    [InlineData(ECarID.Bailiff, 215, 9.8f)]
    [InlineData(ECarID.Nettle, 225, 7.2f)]
    [InlineData(ECarID.Jackdaw, 235, 7)]
    [InlineData(ECarID.Shrike, 260, 5.2f)]
    public void ACarIsAsFastAsItsCardSays(ECarID id, float fastest, float toHundred)
    {
        using TestDrive drive = new TestDrive().As(id);
        drive.Run(2);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);

        // A car that does not reach 100 stops this wait after 40 seconds, which is too long for
        // any figure above and fails below.
        float seconds = drive.RunUntil(() => drive.Car.speed >= 100, longest: 40);
        float before;
        // Top speed counts as reached once four more seconds bring no more than 0.3 km/h.
        do
        {
            before = drive.Car.speed;
            drive.Run(4);
        }
        while (drive.Car.speed > before + 0.3f);

        output.WriteLine($"{id}: {drive.Car.speed:0} of {fastest:0} km/h, to 100 in {seconds:0.0} of {toHundred:0.0} s, gear {drive.Car.currentGear + 1}, {drive.Car.engineRPM:0} rpm");
        Assert.InRange(drive.Car.speed, fastest * (1 - Tolerance), fastest * (1 + Tolerance));
        Assert.InRange(seconds, toHundred * (1 - Tolerance), toHundred * (1 + Tolerance));
    }
}
