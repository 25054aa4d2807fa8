/*
 * Checks which reward the ad break chooses for a car and when its timers let it come. The timer
 * test keeps one AdBreakTimers throughout, so its steps build on each other and must stay in
 * order.
 */
namespace Kestrum.Tests;

public sealed class AdBreakTests
{
    /// <summary>
    /// At progress 0.3 parts win even over empty fuel, oil and battery; once they were brought,
    /// money follows, not fuel.
    /// </summary>
    [Theory]
    [InlineData(0.95f, 0.3f, 0.3f, 1, false, AdBreakRewardType.Fuel)] // of two that are equally low, the first one
    [InlineData(0.95f, 1, 0.4f, 0.2f, false, AdBreakRewardType.Battery)]
    [InlineData(0.95f, 0.6f, 0.6f, 0.6f, true, AdBreakRewardType.DefaultMoney)]
    [InlineData(0.3f, 0, 0, 0, false, AdBreakRewardType.AssembleNextParts)]
    [InlineData(0.3f, 0, 0, 0, true, AdBreakRewardType.DefaultMoney)]
    public void HeBringsWhatIsNeeded(float progress, float fuel, float oil, float battery, bool broughtParts, AdBreakRewardType expected)
    {
        var car = new CarData { progress = progress, batteryCharge = battery };
        // Filling comes first, as it would overwrite the amounts set below.
        car.SetFullAllLiquids();
        (car.liquidFuel.amount01, car.liquidOil.amount01) = (fuel, oil);
        Assert.Equal(expected, AdBreakManager.ChooseFor(car, broughtParts));
    }

    [Fact]
    public void HeComesSeldomAndNeverInTheMiddleOfWork()
    {
        var timers = new AdBreakTimers(secondsBetween: 1200, secondsIdle: 180);
        Assert.Equal(1200, SecondsUntilHeComes(isFree: true, isBusy: true));
        timers.ResetPeriodicTimer();
        Assert.Equal(180, SecondsUntilHeComes(isFree: true, isBusy: false));
        timers.ResetPeriodicTimer();
        Assert.Equal(5000, SecondsUntilHeComes(isFree: false, isBusy: true));
        // Nothing was reset after the 4999 refused seconds, yet he must not come within the first
        // five free ones.
        Assert.InRange(SecondsUntilHeComes(isFree: true, isBusy: true), 6, 1200);

        int SecondsUntilHeComes(bool isFree, bool isBusy)
        {
            for (int second = 1; second < 5000; second++)
                if (timers.Pass(1, isFree, isBusy))
                    return second;
            // Stands for not at all: the loop ends after 4999 seconds.
            return 5000;
        }
    }
}
