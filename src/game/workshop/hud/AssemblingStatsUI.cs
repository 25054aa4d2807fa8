namespace Kestrum;

/// <summary>What the car has in it, colored by how much that is.</summary>
public sealed class AssemblingStatsUI : Component, IEveryFrame
{
    const float redVal = 0.2f, yellowVal = 0.5f;
    const int FramesBetweenLooks = 3;

    /// <summary>In meters: whoever is farther from his car does not ask what is in it.</summary>
    const float FromCar = 14;

    const float SecondsToRead = 7, SecondsAtTank = 5;

    /// <summary>It takes no more charge than that.</summary>
    const float LeftOfWorn = 0.12f;

    [Authored] UIWidget liquidFuel = null!, liquidOil = null!, liquidAntifreeze = null!, liquidWashing = null!, temperature = null!, batteryCharge = null!;
    [Authored] Color statGreen, statYellow, statRed, tempCold, tempNormal;

    [Handed] readonly IWithPlayer world = null!;
    [Authored] CanvasGroup group = null!;

    CarView? _car;
    float nearFor, looksFor;
    Entity? lookedAt;

    public void Init(CarView car) => _car = car;

    /// <summary>Whoever has come to his car or got out of it reads what it is short of, and again when he wants to fill something up.</summary>
    public bool IsWanted(PlayerController player, float seconds)
    {
        if (_car is not { IsDestroyed: false } car) return true;
        bool isNear = !player.state.flags.IsInCar && (car.Transform.Position - player.Transform.Position).XZDistance2() < FromCar * FromCar;
        nearFor = isNear ? nearFor + seconds : 0;
        looksFor = player.state.entLookAt == lookedAt ? looksFor + seconds : 0;
        lookedAt = player.state.entLookAt;
        bool isFilled = car.Tanks.fuelSlot?.connectedEntity is FuelGun;
        return isNear && (isFilled || player.state.entHeldMain is ICarried or FuelGun || IsShort(car) && (nearFor < SecondsToRead || looksFor < SecondsAtTank && lookedAt is MainCarPart { Flags.IsInstalled: true } seen && car.Doors.LidOver(seen.PlaceID) != null));
    }

    public void EveryFrame(float seconds)
    {
        float strength = world.player is { } player && LookAtTip.HidesCar(player.state) ? 0 : 1;
        if (group.Alpha != strength) group.Alpha = strength;
        if (_car is not { carData: { } data, Assembler.Container.partsConfig: { } config } || Stage.Clock.Frame % FramesBetweenLooks != 0) return;
        liquidFuel.ShowLiters(data.liquidFuel.amount01, config.fuelTankVolume, ColorOf(data.liquidFuel.amount01));
        liquidOil.ShowLiters(data.liquidOil.amount01, config.oilVolume, ColorOf(data.liquidOil.amount01));
        Show(liquidAntifreeze, _car, ECarLiquidType.AntiFreeze, data.liquidAntifreeze.amount01);
        Show(liquidWashing, _car, ECarLiquidType.WashingFluid, data.liquidWashingFluid.amount01);
        if (_car.Engine.battery != null && !_car.Assembler.IsInstalledPlaceId(CarAssembler.PlaceId_Battery)) batteryCharge.ShowMissing(statRed);
        else
        {
            float charge = ChargeOf(_car);
            batteryCharge.ShowFullPercent(charge, ColorOf(charge));
        }
        float degrees = _car.State.engineTemperature;
        if (!_car.State.engineAttached) temperature.ShowMissing(tempCold);
        else temperature.ShowDegrees(degrees, degrees <= 40 ? tempCold : degrees <= 80 ? tempNormal : degrees <= 120 ? statYellow : statRed);
    }

    /// <summary>What is in a tank that lies elsewhere is not in the car.</summary>
    void Show(UIWidget liquid, CarView car, ECarLiquidType type, float amount)
    {
        if (car.Tanks.GetTank(type) is { carPart.Flags.IsInstalled: false }) liquid.ShowMissing(statRed);
        else liquid.ShowPercent(amount, ColorOf(amount));
    }

    static bool IsShort(CarView car)
    {
        CarData data = car.carData!;
        return data.liquidFuel.amount01 < yellowVal || data.liquidOil.amount01 < yellowVal || data.liquidAntifreeze.amount01 < yellowVal || data.liquidWashingFluid.amount01 < yellowVal || ChargeOf(car) < yellowVal;
    }

    /// <summary>Which part is to blame he finds out himself.</summary>
    static float ChargeOf(CarView car) =>
        car.Assembler?.GetCurrentPart(CarAssembler.PlaceId_Battery) is { Flags.broken: true, Checked: null } ? Math.Min(car.carData!.batteryCharge, LeftOfWorn) : car.carData!.batteryCharge;

    Color ColorOf(float amount) => amount < redVal ? statRed : amount < yellowVal ? statYellow : statGreen;
}
