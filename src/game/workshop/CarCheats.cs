/*
 * Console commands that change the workshop's car or hand the player another one. Those for the
 * car on show reach it through Shown and Assembler, which throw a DemoFailure where there is none.
 * FinishedCar and CarInPieces work on saved data instead: they write the car's record, make it the
 * player's through Own, and end in BringHere, which goes to the active scene again so that the
 * change is seen.
 */
namespace Kestrum;

[Cheats("Car", "car-body")]
sealed class CarCheats(GameWorld world)
{
    /// <summary>
    /// A view without carData counts as no car, which is why the commands below may use carData
    /// without a check of their own.
    /// </summary>
    CarView Shown => world.mainCarView is { carData: not null } car ? car : throw new DemoFailure("there is no car here");
    CarAssembler Assembler => Shown.Assembler ?? throw new DemoFailure("nobody can build this car");

    /// <summary>Whole, full and charged, without the prizes for it.</summary>
    [Icon("auto-assemble")] public void FinishCar() => Assembler.WholeCar.MakeReady();

    /// <summary>The next ones, as if the player had fitted them.</summary>
    [Icon("bolt-on")]
    public string Parts(int count = 1)
    {
        // A count of zero or less fits nothing and only reports the progress.
        for (int i = 0; i < count; i++) Assembler.WholeCar.AssembleNextPart();
        return $"{Assembler.Container.progress.Value:P0} built";
    }

    [Icon("check")]
    public string CanBeFinished() => Assembler.Diagnostics.CheatCanFullyAssemble(world.assemblingScene != null) ? "every part can be seen and touched" : throw new DemoFailure("no; the log says which part is in the way");

    /// <summary>The player's own from now on, finished, and here at once.</summary>
    [Icon("garage"), Owned]
    public Task FinishedCar(ECarID car)
    {
        CarData data = Own(car);
        WholeCar.SetAllPartsAssembled(CarsDataService.GetCarPartsStates(world, car).states);
        // Has to come before the flag is set below: a car that was finished once is not counted
        // again, however often this is called.
        if (!data.assembledFirstTime) world.Data.statsData.carsAssembled++;
        data.assembledFirstTime = data.claimed25 = data.claimed50 = data.claimed75 = data.claimed100 = true;
        WholeCar.SetFullAssembledData(data);
        (data.isEngineInstalled, data.progress) = (true, 1);
        return BringHere();
    }

    /// <summary>As the player gets it: bare, with its parts around it.</summary>
    [Icon("car-axle"), Owned]
    public Task CarInPieces(ECarID car)
    {
        PlayerCarsData saves = CarsDataService.GetCarsSaves(world.ds, world.Data.savesTemplate, world.carsDb);
        saves.carParts.Remove(car);
        saves.cars[car] = new CarData { id = car };
        // Only now, with the new record in place: a purchase marked earlier would be lost with the
        // old one.
        Own(car);
        return BringHere();
    }

    /// <summary>In percent; so are the others.</summary>
    [Icon("liquid-fuel"), Owned] public void Fuel(int percent = 100) => Fill(ECarLiquidType.Fuel, percent);
    [Icon("liquid-oil"), Owned] public void Oil(int percent = 100) => Fill(ECarLiquidType.Oil, percent);
    [Icon("liquid-antifreeze"), Owned] public void Antifreeze(int percent = 100) => Fill(ECarLiquidType.AntiFreeze, percent);
    [Icon("liquid-washing-fluid"), Owned] public void WashingFluid(int percent = 100) => Fill(ECarLiquidType.WashingFluid, percent);
    [Icon("gauge-battery"), Owned] public void Battery(int percent = 100) => Shown.carData!.batteryCharge = Math.Clamp(percent / 100f, 0, 1);
    [Icon("refill"), Owned] public void OldLiquids() => Shown.carData!.SetOldAll(true);
    [Icon("drive-nitro-boost"), Owned] public void Nitro(int level = 3) => CarStatsService.SetFreshNitro(level, Shown.carData!);

    [Icon("drive-return-to-track")]
    public void Repair()
    {
        // Goes by the vehicle that is active in the physics scene, not by Shown; a vehicle without
        // Damage fails with the same message.
        Quorv_Damage dents = Quorv_SceneManager.Instance.activePlayerVehicle?.Damage ?? throw new DemoFailure("nobody drives here");
        dents.Repair();
    }

    CarData Own(ECarID car)
    {
        CarData data = CarsDataService.GetCarData(world, car)!;
        data.isPurchased = true;
        world.Data.gpd.carId = car;
        if (car == GameConstants.DefaultCar) world.Data.gpd.tutorialData.SetFirstFirstCarAssembled(); // until then it waits under its tarp
        return data;
    }

    /// <summary>
    /// Without a car on show there is nothing to load again, and the change stays in the data
    /// alone.
    /// </summary>
    Task BringHere() => world.mainCarView != null ? new SceneCheats(world).Go(Stage.Current.Scenes.Active.Name) : Task.CompletedTask;

    void Fill(ECarLiquidType liquid, int percent)
    {
        // Divided as a float, so 50 gives 0.5 where whole numbers would give 0; 250 ends at 1 and
        // -10 at 0.
        float share = Math.Clamp(percent / 100f, 0, 1);
        // Data and tank both get the share; where GetTank finds none, only the data changes.
        Shown.carData!.GetOrMakeLiquidData(liquid)!.amount01 = share;
        Shown.Tanks.GetTank(liquid)?.SetAmount01(share);
    }
}
