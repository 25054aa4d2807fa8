/*
 * Links the car and the player to the machines of the workshop: balancer, engine stand, lift,
 * pouring screen, refill shop, funnel and canisters. What is already set is kept, the rest is
 * searched for, and what is not found stays null. The canisters are seen to before the car is
 * asked for, so they are ready without one; stand and lift are set up only with a car.
 */
namespace Kestrum;

public sealed partial class AssemblingEntryPoint
{
    /// <summary>Takes whichever machines stand in the scene.</summary>
    Task SetUpMachines(CancellationToken token)
    {
        Scenes scenes = Stage.Scenes;
        CarView? car = world.mainCarView;
        asmWorld.wheelBalancerControls ??= scenes.FindFirst<WheelBalancerControls>();
        asmWorld.standSystem ??= scenes.FindFirst<EngineStandSystem>();
        asmWorld.liquidPouringUI ??= scenes.FindFirst<LiquidPouringUI>(includeInactive: true);
        world.refillShop ??= scenes.FindFirst<CanisterRefillShop>();
        world.fuelFunnel ??= scenes.FindFirst<FuelFunnel>();
        FillCanisters();
        if (car == null) return Task.CompletedTask;

        asmWorld.standSystem?.Init(world);
        if (!car.carData!.isEngineInstalled) asmWorld.standSystem?.ConnectEngineToStand(car);
        asmWorld.liftView ??= scenes.FindFirst<CarLiftView>();
        if (asmWorld.liftView is not { } lift) return Task.CompletedTask;
        // Without a stand the hoist is null. The controller is made before the lift's screen,
        // which is handed it.
        asmWorld.liftController = new CarLiftController(lift, car, asmWorld.standSystem?.hoist);
        asmWorld.liftController.SetLowestPoint(car.Transform);
        scenes.FindFirst<CarLiftUI>()?.Init(world.player!.Transform, lift, asmWorld.liftController, car);
        return Task.CompletedTask;
    }

    /// <summary>Full on the first day; from then on as the player left them.</summary>
    void FillCanisters()
    {
        world.canisters.Clear();
        Stage.Scenes.FindAll(world.canisters);
        var saves = world.ds.GetData<PlayerCarsData>()!;
        foreach (LiquidCanister canister in world.canisters)
        {
            canister.InitData(canister.liquidType switch
            {
                ECarLiquidType.Fuel => saves.MainCanisterFuel,
                ECarLiquidType.Oil => saves.MainCanisterOil,
                ECarLiquidType.AntiFreeze => saves.MainCanisterAntifreeze,
                _ => saves.MainCanisterWashingFluid,
            });
            // The flag changes only after the loop, so on the first visit each canister is filled:
            // with three of them, all three still read false.
            if (!saves.didInitCanisters) canister.SetDataFull();
        }
        saves.didInitCanisters = true;
    }
}
