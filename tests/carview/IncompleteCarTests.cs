/*
 * Takes parts off a complete car, or empties its tanks or battery, and checks whether it drives,
 * how fast it gets, and whether lamps, horn, starter and battery do their work. The tests first
 * assemble the whole car. What has to come off is removed while it is in the Assembling state, and
 * EnterState(FreeDrive) comes before the engine is started.
 */
namespace Kestrum.Tests;

/// <summary>What the player left off, loose or empty is what he drives away with, or does not.</summary>
[Collection(TheWorld.Name)]
public class IncompleteCarTests
{
    /// <summary>
    /// Both serve as bounds in the rows below: a healthy car has to reach 45 to 90, one with little
    /// fuel 25 to 42, and one without fuel or oil 5 to 25.
    /// </summary>
    const float Speedy = 45, Limps = 25; // km/h after eight seconds at full throttle

    [Theory]
    [InlineData("", 1, 1, 1, null, Speedy, 90)]
    [InlineData("hood, light fl, suppressor, bumper front, coolant tank", 1, 1, 1, null, Speedy, 90)]
    [InlineData("", 0.05f, 1, 1, null, Limps, 42)] // little fuel
    [InlineData("", 0, 1, 1, null, 5, Limps)]
    [InlineData("", 1, 0, 1, null, 5, Limps)] // no oil
    [InlineData("", 1, 1, 0, null, 0, 0)]     // a flat battery turns no engine
    [InlineData("battery", 1, 1, 1, "battery", 0, 0)]
    [InlineData("steering wheel", 1, 1, 1, "steering wheel", 0, 0)]
    [InlineData("master cylinder", 1, 1, 1, "master cylinder", 0, 0)] // no brakes
    [InlineData("wheel rr", 1, 1, 1, "wheel rr", 0, 0)]
    [InlineData("seat l", 1, 1, 1, "seat l", 0, 0)]
    public void HowFarItComes(string off, float fuel, float oil, float charge, string? waitsFor, float least, float most)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(ECarViewState.Assembling);
        // RemoveEmptyEntries turns the rows with nothing off into an empty loop; otherwise the
        // empty text would be looked up as a place.
        foreach (string place in off.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            Assert.True(car.Rules.TryUninstall(car.Part(place)), $"{place} stays on");
            car.Rules.Looks.PlaceAsDetached(car.Part(place), kinematic: true);
        }
        CarData data = car.View.carData!;
        (data.liquidFuel.amount01, data.liquidOil.amount01, data.batteryCharge) = (fuel, oil, charge);
        // waitsFor is the place that Progress reports as missing. Where it is null the engine is
        // started below, which with a flat battery still leaves the car at 0.
        Assert.Equal(waitsFor, car.Rules.Progress.WhatIsMissingToDrive);

        car.View.EnterState(ECarViewState.FreeDrive);
        if (waitsFor == null) car.View.Engine.StartEngine();
        // The engine gets 1.5 seconds to start before the throttle is held for the eight seconds
        // that the constants speak of.
        car.Run(1.5f);
        car.View.Quorv.Inputs!.OverrideInputs(new Quorv_Inputs { throttleInput = 1 });
        car.Run(8);

        Assert.InRange(MathF.Round(car.View.Quorv.speed), least, most);
        // Without the suppressor the exhaust counts as open, and in the other rows it must not.
        Assert.Equal(off.Contains("suppressor"), car.View.Quorv.OtherAddonsManager!.Exhausts!.IsOpen);
    }

    [Fact]
    public void ALampThatIsFittedWhileSomebodySitsAtTheWheelShines()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(ECarViewState.Assembling);
        MainCarPart lamp = car.Part("lights back l");
        Assert.True(car.Rules.TryUninstall(lamp));
        car.Rules.Looks.PlaceAsDetached(lamp, kinematic: true);
        car.View.EnterState(ECarViewState.FreeDrive);
        car.View.Engine.StartEngine();
        car.View.Lights.ForceTurnOnLights();
        car.Run(1);
        Assert.DoesNotContain(car.View.Quorv.Lights!.Lights, IsLit);

        lamp.PickedUp();
        Assert.True(car.Rules.TryInstallHeldPart(lamp));
        // Finish comes after the install, so the lamp is fastened completely before it is asked
        // for light.
        car.Rules.Bolts.Finish(lamp);
        car.Run(1);
        Assert.Contains(car.View.Quorv.Lights!.Lights, IsLit);

        // The place has to match as well as the intensity, so that other lamps that shine do not
        // count.
        static bool IsLit(Quorv_Light one) => one is { lightPartPlaceId: "lights back l", cachedIntensity: > 0 };
    }

    [Theory]
    [InlineData(1, true, null)]
    [InlineData(0, true, "msg_no_battery_charge")]
    [InlineData(0.9f, false, "must install screws")]
    public void WhatKeepsTheHornSilent(float charge, bool isTight, string? why)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.State.isInsideGarage = true;
        car.View.carData!.batteryCharge = charge;
        // In this row there is charge enough, but a bolt of the battery is out, and that has to be
        // given as the reason. Null means that the horn has power.
        if (!isTight) car.Rules.Bolts.RemoveScrew("battery", 0);
        Assert.Equal(why, car.View.Lights.NeededForPower?.Text);
    }

    [Fact]
    public void WhoeverDrivesComesHomeWithAFullerBattery()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(ECarViewState.FreeDrive);
        car.View.carData!.batteryCharge = 0.5f;
        car.View.Engine.StartEngine();
        car.Run(10);
        // The lower bound asks for a real gain from ten seconds of driving, and the upper one
        // forbids that the battery fills at once.
        Assert.InRange(car.View.carData.batteryCharge, 0.501f, 0.6f);
    }

    [Fact]
    public void WhoeverStopsTheStarterFindsTheEngineOffAndStartsItAgain()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(ECarViewState.FreeDrive);
        car.View.Engine.StartEngine();
        car.Run(0.2f);
        // After 0.2 seconds the starter is still at work, so the toggle has to stop it. Two
        // seconds later the same call starts the engine.
        Assert.Equal(CarEngine.CODE_STOPPED, car.View.Engine.ToggleEngine());
        car.Run(2);
        Assert.Equal(CarEngine.CODE_STARTED, car.View.Engine.ToggleEngine());
    }

    [Fact]
    public void OnlyTheGasPedalDrinks()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(ECarViewState.FreeDrive);
        CarLiquidData fuel = car.View.carData!.liquidFuel;
        car.View.Engine.StartEngine();
        car.Run(10);
        // Exact equality is meant: ten seconds without throttle use nothing at all.
        Assert.Equal(1, fuel.amount01);

        car.View.Quorv.Inputs!.OverrideInputs(new Quorv_Inputs { throttleInput = 1 });
        car.Run(5);
        float left = fuel.amount01;
        Assert.InRange(left, 0.9f, 0.999f);

        car.View.EnterState(ECarViewState.Assembling); // he got out and left it running
        car.Run(5);
        // No call has taken the throttle override back, so it is the change of state that has to
        // end the drinking.
        Assert.InRange(fuel.amount01, left - 0.0001f, left);
    }
}
