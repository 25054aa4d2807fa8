namespace Kestrum;

/// <summary>What a running car uses up, and how hot it gets.</summary>
public sealed class CarUpkeep(CarAssembler assembler)
{
    /// <summary>Of the engine, in degrees Celsius.</summary>
    public const float TemperatureCold = 40, TemperatureNormal = 80, TemperatureOverheat = 120, TemperatureMax = 140;

    /// <summary>The share of its power that is left.</summary>
    public const float MotorLimitLowFuel = 0.1f, MotorLimitCriticalFuel = 0.04f;

    /// <summary>From here on the engine gives only a little of its power, and almost none.</summary>
    internal const float TemperatureOfSteam = 110, Low = 0.1f, Critical = 0.01f;

    /// <summary>Hotter than an engine with antifreeze ever gets.</summary>
    internal const float TemperatureOfWarning = 90;

    /// <summary>Of the battery: whoever forgot his lights or his music hears of it long before, and once more when he has a few minutes left.</summary>
    const float HalfEmpty = 0.5f, HardlyStarts = 0.2f;

    /// <summary>Whoever only tries his lights has them off by then, in seconds.</summary>
    const float Forgotten = 30;

    /// <summary>In liters; the other two tanks count as one.</summary>
    public float FuelVolume => assembler.Container.partsConfig.fuelTankVolume;
    public float OilVolume => assembler.Container.partsConfig.oilVolume;
    public float AntiFreezeVolume => 1;
    public float WashingFluidVolume => 1;

    /// <summary>Once a frame while the car stands in the workshop or drives. Real time counts, slow motion saves no fuel.</summary>
    public static void UpdateLiquidsAndTemperature(CarView carView, CarPartsConfig config, CarData carData)
    {
        CarState state = carView.State;
        UpkeepConfig rates = carView.world.upkeep;
        float seconds = carView.Stage.Clock.RealFrameSeconds, change = seconds * config.engineTemperatureChangeSpeed;
        if (!state.engineRunning)
        {
            state.engineTemperature = Math.Clamp(state.engineTemperature - change, TemperatureCold, TemperatureOverheat);
            return;
        }

        // The ceiling follows what was there before this frame used any of it.
        float ceiling = carData.liquidAntifreeze.amount01 > 0 ? TemperatureNormal : TemperatureMax;
        Use(carData.liquidOil, seconds / (rates.oilTankTime * config.oilVolume));
        if (state.isAccelerating) Use(carData.liquidFuel, seconds / (rates.fuelTankTime * config.fuelTankVolume));
        Use(carData.liquidWashingFluid, seconds / rates.washingFluidTankTime);
        Use(carData.liquidAntifreeze, seconds / rates.antifreeTankTime);
        if (carData.liquidOil.amount01 <= 0) ceiling = TemperatureOverheat;
        state.engineTemperature = Math.Clamp(state.engineTemperature + change, TemperatureCold, ceiling);

        static void Use(CarLiquidData liquid, float share) => liquid.amount01 = Math.Clamp(liquid.amount01 - share, 0, 1);
    }

    /// <summary>What a car on the road needs first, before it takes anybody much farther.</summary>
    public static ECarLiquidType MostNeeded(CarView car)
    {
        if (WorldState.IgnoreCarLiquidsForStats || car.carData is not { } data) return ECarLiquidType.None;
        // Home again he still needs what he has come for; the rest of it stands there anyway.
        if (car.State.isInsideGarage) return data.liquidOil.amount01 <= Low ? ECarLiquidType.Oil : ECarLiquidType.None;
        if (car.State.engineTemperature > TemperatureOfWarning && LacksAntifreeze(car)) return ECarLiquidType.AntiFreeze;
        return data.liquidFuel.amount01 <= Low ? ECarLiquidType.Fuel : data.liquidOil.amount01 <= Low ? ECarLiquidType.Oil : ECarLiquidType.None;
    }

    /// <summary>Or the tank for it.</summary>
    public static bool LacksAntifreeze(CarView car) => car.carData?.liquidAntifreeze.amount01 <= Critical || car.Tanks.LostForAntifreeze != null;

    /// <summary>That in words, and where there is some.</summary>
    public static string InWords(ECarLiquidType needed, CarView car) => needed switch
    {
        ECarLiquidType.Fuel => RLM.Translate("drive_no_fuel"),
        ECarLiquidType.Oil => RLM.Translate("drive_no_oil"),
        _ when car.Tanks.LostForAntifreeze is { } tank => RLM.TranslateInsert("race_parts_missing", RLM.Translate(tank.nameId)),
        _ => RLM.Translate("drive_no_antifreeze"),
    };

    public static void CheckTorqueAndOverheat(CarData carData, float temperature, out float limit, out bool overheat)
    {
        float fuel = carData.liquidFuel.amount01, oil = carData.liquidOil.amount01;
        if (temperature >= TemperatureMax || fuel <= Critical || oil <= Critical || carData.batteryCharge <= Critical) limit = MotorLimitCriticalFuel;
        else if (temperature >= TemperatureOfSteam || fuel <= Low || oil <= Low) limit = MotorLimitLowFuel;
        else limit = 1;
        overheat = oil <= 0 || temperature >= TemperatureOfSteam;
    }

    /// <summary>A running engine fills it, lights and music without one use it up.</summary>
    public static void UpdateBatteryCharge(CarView carView)
    {
        CarState state = carView.State;
        if (state.boosterConnected || carView.carData is not { } data) return;
        UpkeepConfig rates = carView.world.upkeep;
        float gain = state.engineRunning ? 1 / rates.batteryTimerSpeedCarOn : state.lightsOn ? -1 / rates.batteryTimerSpeedCarOff : carView.Stereo.IsMusicOn ? -1 / rates.batteryTimerSpeedMusic : 0;
        float before = data.batteryCharge, drained = state.drainsFor;
        state.drainsFor = gain < 0 ? drained + carView.Stage.Clock.FrameSeconds : 0;
        data.batteryCharge = Math.Clamp(before + gain * carView.Stage.Clock.FrameSeconds, 0, 1);
        bool isForgotten = carView.IsDriving && drained < Forgotten && state.drainsFor >= Forgotten;
        if (isForgotten || FallsBelow(HalfEmpty) || FallsBelow(HardlyStarts)) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_battery_drains", 4, 1));

        bool FallsBelow(float charge) => before >= charge && data.batteryCharge < charge;
    }

    /// <summary>Returns how full the tank is now.</summary>
    public static float AddFuelPercent(float addedPercent, CarView? car)
    {
        if (car == null) return 0;
        float total = 0;
        if (car.carData?.liquidFuel is { } fuel) total = fuel.amount01 = Math.Clamp(fuel.amount01 + addedPercent, 0, 1);
        car.Tanks.tankFuel?.SetAmount01(total);
        return total;
    }

    /// <summary>Each tank shows, and changes, what is saved.</summary>
    public static void InitLiquidSaves(CarView car)
    {
        if (car is not { carData: { } data, Assembler: { } rules }) return;
        car.Tanks.tankFuel?.InitData(data.liquidFuel, rules.Upkeep.FuelVolume);
        car.Tanks.tankOil?.InitData(data.liquidOil, rules.Upkeep.OilVolume);
        car.Tanks.tankAntiFreeze?.InitData(data.liquidAntifreeze, rules.Upkeep.AntiFreezeVolume);
        car.Tanks.tankWashing?.InitData(data.liquidWashingFluid, rules.Upkeep.WashingFluidVolume);
    }

    /// <summary>Once the engine has run, its oil must be drained before fresh oil goes in.</summary>
    public void SetLiquidsOldAfterEngineStart() => assembler.Container.carData.liquidOil.isOld = true;

    /// <summary>The tank is there, and so is the part that it is.</summary>
    public bool CanStartPouringSequence(ECarLiquidType type) =>
        assembler.CarView?.Tanks.GetTank(type) is { } tank && (type == ECarLiquidType.Fuel || tank.carPart == null || tank.carPart.Flags.IsInstalled);
}
