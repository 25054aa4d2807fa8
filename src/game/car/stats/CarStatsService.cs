/*
 * Keeps one CarStats for each car, filled from its config when the service is built. Kits reach a
 * figure in two steps: AddModifiersBasedOnKits or RemoveModifiers changes the set of packs, and
 * ForceApplyAllModifiers then works out each cachedValue from baseValue. Until that second step,
 * GetCachedValues and GainsOf still see the old values. The kit shop's comparison goes through the
 * same ApplyModPacks but writes to its own StatChangeData, so looking at kits leaves the car's
 * stats as they are.
 */
namespace Kestrum;

/// <summary>The stats of all cars, with their kits: for the bars, for the score, and for the road.</summary>
public sealed partial class CarStatsService
{
    readonly CarStatsDB db;
    readonly CarsDB cars;
    readonly KitsDataService kits;
    readonly Dictionary<ECarID, CarStats> statsPerCar = [];

    public CarStatsService(CarStatsDB db, CarsDB cars, KitsDataService kits)
    {
        (this.db, this.cars, this.kits) = (db, cars, kits);
        foreach ((ECarID id, CarMetaData car) in cars.meta)
        {
            var stats = new CarStats();
            stats.stats[EStatType.Speed].Set(car.stats.speed);
            stats.stats[EStatType.Acceleration].Set(car.stats.acceleration);
            stats.stats[EStatType.Control].Set(car.stats.control);
            statsPerCar.Add(id, stats);
        }
    }

    /// <summary>So that 0.8, 4 and 0.7 weigh alike.</summary>
    public static readonly IReadOnlyDictionary<EStatType, float> StatsDisplayMultipliers = new Dictionary<EStatType, float>
    {
        [EStatType.Speed] = 100, [EStatType.Acceleration] = 10, [EStatType.Control] = 100,
    };

    /// <summary>
    /// Hands out the live object and not a copy: whoever writes to it changes the car's stats for
    /// everyone.
    /// </summary>
    public CarStats GetCarStats(ECarID carId) =>
        statsPerCar.GetValueOrDefault(carId) ?? throw new NotImplementedException($"Cannot find stats inited for car id {carId}");

    public CarStatsConfig GetStatsConfig(ECarID carId) => cars.meta[carId].stats;

    /// <summary>Which packs count for the car now; its values follow with <see cref="ForceApplyAllModifiers"/>.</summary>
    public void AddModifiersBasedOnKits(ECarID carId, bool clearBefore)
    {
        CarStats stats = GetCarStats(carId);
        if (clearBefore) stats.modPacks.Clear();
        Dictionary<string, BodyKitsItemData> shop = cars.KitsOf(carId).kitsShopDb.shopMeta;
        foreach (string kit in kits.GetFittedKitsList(carId, shop))
        {
            if (shop.TryGetValue(kit, out BodyKitsItemData? item)) AddPack(stats, item);
            else Clog.LogError($"Failed to find data for {kit}");
        }
    }

    public void RemoveModifiers(ECarID carId, string modPackId)
    {
        // Packs are compared by reference, so this must be the same object from db that AddPack
        // put in. An id that db does not know throws; a pack that is not in the set is only
        // logged.
        if (!GetCarStats(carId).modPacks.Remove(db.modPacks[modPackId]))
            Clog.Log($"Didn't Remove pack {modPackId} from stats hashSet (not added). Not supposed to happen");
    }

    public CarStats ForceApplyAllModifiers(ECarID carId)
    {
        CarStats stats = GetCarStats(carId);
        ApplyModPacks(carId, stats.stats, stats.modPacks);
        return stats;
    }

    /// <summary>Each raises a stat by percents of its longest bar.</summary>
    public void ApplyModPacks(ECarID carId, Dictionary<EStatType, Stat> stats, IEnumerable<ModifiersPack> packs)
    {
        CarStatsConfig config = GetStatsConfig(carId);
        // Starting again from baseValue keeps a second call from adding the same packs twice.
        foreach (Stat stat in stats.Values) stat.cachedValue = stat.baseValue;
        // Percents are of the bar's full length and not of the car's own figure: 10 on a speedMax
        // of 2 adds 0.2, however fast the car was made.
        foreach (SimpleModifier modifier in packs.SelectMany(pack => pack.modifiers))
            stats[modifier.statType].cachedValue += modifier.modValue * 0.01f * MaxOf(config, modifier.statType);
    }

    public void GetCachedValues(ECarID carId, Dictionary<EStatType, Stat> values)
    {
        // Fills only the types that the dictionary already has, and leaves their baseValue alone.
        foreach ((EStatType type, Stat stat) in values) stat.cachedValue = GetCarStats(carId).stats[type].cachedValue;
    }

    public static int CalculateTotalScore(Dictionary<EStatType, Stat> stats)
    {
        float sum = 0;
        foreach ((EStatType type, Stat stat) in stats) sum += stat.cachedValue * StatsDisplayMultipliers[type];
        // Speed 0.8, acceleration 4 and control 0.7 give 80 + 40 + 70 = 190, and so a score of
        // 475. A half goes to the even number: 472.5 becomes 472.
        return (int)Math.Round(sum * 2.5, MidpointRounding.ToEven);
    }

    /// <summary>
    /// The car as it was made, as it will be when all that was bought for it is fitted, and as it would be with other kits of
    /// one shelf, or with none of that.
    /// </summary>
    public StatChangeData AddKitsModifiersForPurchaseKitDisplay(ECarID carId, StatChangeData outputData, List<string> additionalKits, EKitCategory category)
    {
        StatChangeData.CopyBaseValues(GetCarStats(carId).stats, outputData);
        // CopyBaseValues resets the figures but not the packs, so those left by an earlier call
        // with the same outputData would still count.
        outputData.purchasedKits.modPacks.Clear();
        outputData.addedKits.modPacks.Clear();
        Dictionary<string, BodyKitsItemData> shop = cars.KitsOf(carId).kitsShopDb.shopMeta;
        foreach (BodyKitsItemData item in kits.GetAllChosenKitsList(carId).Select(kit => shop[kit]))
        {
            AddPack(outputData.purchasedKits, item);
            // Kits of the shelf on show are left out here, so that additionalKits take their
            // place; an empty list shows the car with none of that shelf.
            if (item.category != category) AddPack(outputData.addedKits, item);
        }
        foreach (string kit in additionalKits) AddPack(outputData.addedKits, shop[kit]);
        ApplyModPacks(carId, outputData.purchasedKits.stats, outputData.purchasedKits.modPacks);
        ApplyModPacks(carId, outputData.addedKits.stats, outputData.addedKits.modPacks);
        return outputData;
    }

    /// <summary>By how much the bars of the car have grown with a kit that it wears.</summary>
    public IEnumerable<(EStatType Stat, int Gain)> GainsOf(ECarID carId, BodyKitsItemData kit) =>
        from modifier in kit.modifierContainerID == "" ? [] : db.modPacks[kit.modifierContainerID].modifiers
        let type = modifier.statType
        let now = GetCarStats(carId).stats[type].cachedValue
        let before = now - modifier.modValue * 0.01f * MaxOf(GetStatsConfig(carId), type)
        select (type, (int)(MathF.Round(now * StatsDisplayMultipliers[type]) - MathF.Round(before * StatsDisplayMultipliers[type])));

    void AddPack(CarStats stats, BodyKitsItemData item)
    {
        // A kit may come without a pack. Two kits that name the same pack raise the stats once,
        // since modPacks is a set.
        if (item.modifierContainerID != "") stats.modPacks.Add(db.modPacks[item.modifierContainerID]);
    }

    static float MaxOf(CarStatsConfig config, EStatType type) => type switch
    {
        EStatType.Speed => config.speedMax,
        EStatType.Acceleration => config.accelerationMax,
        _ => config.controlMax,
    };
}
