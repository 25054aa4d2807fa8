/*
 * Finds the workshop's machines and joins them to the car and the player through world and its
 * assemblingScene. Whatever is already set is kept and only gaps are searched for, so a thing
 * missing from the scene stays null. Canisters need no car and come first; without a car the step
 * ends there, and without a lift it ends after the stand.
 */
namespace Kestrum;

/// <summary>Takes whichever machines stand in the scene.</summary>
public sealed class MachinesStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        (Scenes scenes, AssemblingScene scene) = (Stage.Scenes, world.assemblingScene!);
        CarView? car = world.mainCarView;
        scene.wheelBalancerControls ??= scenes.FindFirst<WheelBalancerControls>();
        scene.standSystem ??= scenes.FindFirst<EngineStandSystem>();
        scene.liquidPouringUI ??= scenes.FindFirst<LiquidPouringUI>(includeInactive: true);
        world.refillShop ??= scenes.FindFirst<CanisterRefillShop>();
        world.fuelFunnel ??= scenes.FindFirst<FuelFunnel>();
        FillCanisters(world);
        if (car == null) return Task.CompletedTask;

        scene.standSystem?.Init(world);
        if (!car.carData!.isEngineInstalled) scene.standSystem?.ConnectEngineToStand(car);
        scene.liftView ??= scenes.FindFirst<CarLiftView>();
        if (scene.liftView is not { } lift) return Task.CompletedTask;
        // The stand is looked for before this because its hoist is passed on, null if there is no
        // stand.
        scene.liftController = new CarLiftController(lift, car, scene.standSystem?.hoist);
        scene.liftController.SetLowestPoint(car.Transform);
        scenes.FindFirst<CarLiftUI>()?.Init(world.player!.Transform, lift, scene.liftController, car);
        return Task.CompletedTask;
    }

    /// <summary>Full on the first day; from then on as the player left them.</summary>
    void FillCanisters(GameWorld world)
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
            if (!saves.didInitCanisters) canister.SetDataFull();
        }
        // Set after the loop: inside it, the first canister would switch it on and the second
        // would no longer be filled.
        saves.didInitCanisters = true;
    }
}
