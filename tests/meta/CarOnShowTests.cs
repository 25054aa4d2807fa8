/*
 * Checks how CarOnShow changes the car in view, loads an expected one ahead and lets the player
 * take one. Open clears the spawner and builds the CarOnShow, Look shows a car and waits for the
 * change to end, and Until turns a condition into a task that the test stage can await frame by
 * frame.
 */
namespace Kestrum.Tests;

/// <summary>The player looks round the cars in the garage.</summary>
[Collection(TheWorld.Name)]
public sealed class CarOnShowTests
{
    [Fact]
    public void WhatIsExpectedIsThereAtOnceAndAllOthersGo()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        CarOnShow onShow = Open(car);
        Look(car, onShow, ECarID.Clerk);
        onShow.Expect(ECarID.Magpie);
        car.Await(Until(car, () => car.Spawner.IsReady(ECarID.Magpie)));
        // The expected car is loaded but switched off, and the old one stays current until Show.
        Assert.Equal((ECarID.Clerk, false), (car.Spawner.CurrentCarID, car.Spawner.GetCar(ECarID.Magpie)!.Object.ActiveInTree));

        onShow.Show(ECarID.Magpie);
        // No frame has run since Show, so the change must end within the call when the car is
        // ready.
        Assert.True(onShow.Changing.IsCompleted);
        Assert.Equal((ECarID.Magpie, ECarID.Magpie), (car.Spawner.CurrentCarID, car.World.mainCarView!.carId));

        // Of quick picks the last one comes, and nobody stays behind.
        onShow.Show(ECarID.Pip);
        car.Run(0.1f);
        onShow.Show(ECarID.Turnip);
        onShow.Expect(ECarID.Parson);
        car.Run(0.1f);
        // Without a car this withdraws the expectation of Parson, which would otherwise be loaded
        // and stay as a second scene.
        onShow.Expect();
        Look(car, onShow, ECarID.Turnip);
        car.Run(0.5f);
        // Scenes of cars bear the names of ECarID; the filter leaves out others, such as the view.
        Assert.Equal(["Turnip"], car.Stage.Scenes.All.Select(scene => scene.Name).Where(name => Enum.TryParse<ECarID>(name, out _)));
        // Nor does what the others were read from.
        car.Await(Until(car, () => !car.Stage.Content.IsRead("models/car_coupe")));
    }

    [Fact]
    public void ACarThatWasBoughtComesInPieces()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        CarOnShow onShow = Open(car);
        car.World.Data.gpd.carId = ECarID.Clerk;
        Look(car, onShow, ECarID.Magpie);
        // A car not yet owned is shown whole and cannot be taken.
        Assert.True(car.World.mainCarView!.Assembler!.IsCarAssembled);
        Assert.Equal((false, ECarID.Clerk), (onShow.TryTake(), car.World.Data.gpd.carId));

        car.World.purse.Earn(1_000_000);
        CarOffers.Buy(car.World, ECarID.Magpie, CouponType.None);
        // The same car is shown again, since buying alone does not change the one already in view.
        Look(car, onShow, ECarID.Magpie);
        Assert.False(car.World.mainCarView!.Assembler!.IsCarAssembled);
        // Whoever only looks at it goes on with the one he has.
        Assert.Equal(ECarID.Clerk, car.World.Data.gpd.carId);
        Assert.Equal((true, ECarID.Magpie), (onShow.TryTake(), car.World.Data.gpd.carId));
    }

    static CarOnShow Open(CarInPieces car)
    {
        car.Spawner.DeleteAllPrevious();
        return new CarOnShow(car.World, car.Spawner, car.Stage.Scenes.Create("view").Add("view").Add<MenuCameraController>(), CancellationToken.None);
    }

    static void Look(CarInPieces car, CarOnShow onShow, ECarID wanted)
    {
        onShow.Show(wanted);
        car.Await(Until(car, () => onShow.Changing.IsCompleted));
        Assert.Equal(wanted, car.Spawner.CurrentCarID);
    }

    /// <summary>
    /// The condition is asked before the first wait, so what is already done costs no frame. There
    /// is no limit here on how long it waits.
    /// </summary>
    static async Task<bool> Until(CarInPieces car, Func<bool> isDone)
    {
        while (!isDone()) await car.Stage.Tasks.NextFrame();
        return true;
    }
}
