namespace Kestrum;

/// <summary>
/// What is saved of one car, apart from its parts. Views, tanks and color sections hold on to the very records in here,
/// so that what they change is saved. The names are those of the save files, slips of the pen included.
/// </summary>
[Authored]
public sealed class CarData : INitroBottle
{
    float INitroBottle.Amount { get => nitroAmount; set => nitroAmount = value; }
    int INitroBottle.Charges { get => nitroCharges; set => nitroCharges = value; }

    public ECarID id;
    public bool isPurchased;

    /// <summary>The player has looked round his cars since he owns it.</summary>
    public bool wasSeenInGarage;

    /// <summary>It has been complete once.</summary>
    public bool assembledFirstTime;
    public bool isAssembled;

    /// <summary>The engine is in the car, not on its stand or on the hoist.</summary>
    public bool isEngineInstalled;
    public int hintsUsedToAssemble, autoAssembledUsedToAssemble;

    /// <summary>Sponsor cards spent on getting this car.</summary>
    public int adsWatched;
    public float timeTookToFirstAssemble;

    /// <summary>0 to 1.</summary>
    public float progress;

    /// <summary>As it is shown: nearly done is not done.</summary>
    public static int PercentOf(float progress) => progress >= 1 ? 100 : Math.Min((int)MathF.Round(progress * 100), 99);

    public bool canDrive, canPaint;
    public bool burnoutSmokeHasBeenPainted, grilleHasBeenPainted, windowsHaveBeenPainted, wheelsHaveBeenPainted, lightsHaveBeenPainted;
    public readonly CarAdsFlags adsFlags = new();
    public ColorSaveData colorData, lightsColorData, colorSmokeData, colorWindowData, colorGrilleData, colorWheelData;
    public float windowTransparency;
    public readonly CarPartColor bodyColor = new(), spoilerColor = new(), bumberFrontColor = new(), bumberBackColor = new();
    public readonly CarPartColor hoodColor = new(), trunkColor = new(), wheelsColor = new(), grilleColor = new();
    public bool useMatteColors;

    /// <summary>Rewards for building, by percent.</summary>
    public bool claimed25, claimed50, claimed75, claimed100;

    /// <summary>The car that finishing this one brought.</summary>
    public ECarID claimedCarId;
    public CarLiquidData liquidFuel = new(ECarLiquidType.Fuel, 0), liquidOil = new(ECarLiquidType.Oil, 0);
    public CarLiquidData liquidAntifreeze = new(ECarLiquidType.AntiFreeze, 0), liquidWashingFluid = new(ECarLiquidType.WashingFluid, 0);
    public float defaultFrontSuspensionY, defaultRearSuspensionY, frontSuspensionY, rearSuspensionY;
    public float defaultFrontOffsetX, defaultRearOffsetX, frontOffsetX, rearOffsetX;
    public float camberF, camberR;

    /// <summary>The wheels that one sees turn less than those that steer.</summary>
    public bool limitsShownSteering;

    /// <summary>0 to 1.</summary>
    public float batteryCharge;

    /// <summary>Of the charge in use, 0 to 1.</summary>
    public float nitroAmount;
    public float playerInCarPosX, playerInCarPosY;
    public int nitroCharges, nitroMaxCharges;
    public CarNumberPlateData numberPlate = new(), numberPlateRear = new();
    public readonly List<CarToyData> installedToys = [];
    public readonly Dictionary<string, StrobeData> strobeDataDict = [];

    /// <summary>The people who have had their word about how crushed it is.</summary>
    public readonly List<string> wreckSeenBy = [];

    /// <summary>A new car's battery is empty.</summary>
    public CarData() { }

    public CarData(ECarID id) => (this.id, batteryCharge) = (id, 1);

    public void SetFullAllLiquids()
    {
        foreach (CarLiquidData liquid in Liquids) liquid.amount01 = 1;
    }

    public void SetOldAll(bool old)
    {
        foreach (CarLiquidData liquid in Liquids) liquid.isOld = old;
    }

    /// <summary>Early saves have records without a type.</summary>
    public void AddAllTypesOfLiquidData()
    {
        liquidFuel = OrEmpty(liquidFuel, ECarLiquidType.Fuel);
        liquidOil = OrEmpty(liquidOil, ECarLiquidType.Oil);
        liquidAntifreeze = OrEmpty(liquidAntifreeze, ECarLiquidType.AntiFreeze);
        liquidWashingFluid = OrEmpty(liquidWashingFluid, ECarLiquidType.WashingFluid);
    }

    /// <summary>Null for what has no tank.</summary>
    public CarLiquidData? GetOrMakeLiquidData(ECarLiquidType type) => type switch
    {
        ECarLiquidType.Fuel => liquidFuel,
        ECarLiquidType.Oil => liquidOil,
        ECarLiquidType.AntiFreeze => liquidAntifreeze,
        ECarLiquidType.WashingFluid => liquidWashingFluid,
        _ => null,
    };

    public void SavePlateData(CarNumberPlateData plate)
    {
        if (plate.isRear) numberPlateRear = plate;
        else numberPlate = plate;
    }

    public void SaveStrobeData(StrobeData strobe) => strobeDataDict[strobe.UID!] = strobe;

    public void UpdateToySave(CarToyData toy)
    {
        installedToys.Remove(toy);
        if (toy.isInstalled) installedToys.Add(toy);
    }

    public void SetDefaultWindowColor()
    {
        colorWindowData = new ColorSaveData(new SColor(0.05f, 0.05f, 0.05f, 0.22f), new SVector2(0.5f, 0.5f));
        windowTransparency = 0.22f;
    }

    public string AsString() =>
        $"IsPurchased: {isPurchased}\tIsAssembled: {isAssembled}\tCanDrive: {canDrive}\tProgress: {progress}\tUseMatteColors : {useMatteColors}\tIsEngineInstalled : {isEngineInstalled}\t";

    CarLiquidData[] Liquids => [liquidFuel, liquidOil, liquidWashingFluid, liquidAntifreeze];

    static CarLiquidData OrEmpty(CarLiquidData? known, ECarLiquidType type)
    {
        if (known is not { type: ECarLiquidType.None }) return known ?? new CarLiquidData(type, 0);
        (known.type, known.amount01) = (type, 0);
        return known;
    }
}
