/*
 * Finds, creates and completes the player's car records, and sells cars. GetCarsSaves is the root:
 * it fetches or makes the PlayerCarsData record and gives each car in CarsDB.meta an entry, and
 * GetCarData, GetCarPartsStates and TryPurchaseCar all start from it. What these hand out sits in
 * that record, so changing a result changes what is kept; the Fresh and New variants return
 * detached objects instead.
 */
namespace Kestrum;

/// <summary>The way to what is saved of the cars. It makes what is missing, so that a new car needs no migration.</summary>
public static class CarsDataService
{
    /// <summary>
    /// Null only for None. GetCarsSaves has already made a record for each car in CarsDB.meta, so
    /// the insertion at the end serves only ids that meta does not list.
    /// </summary>
    public static CarData? GetCarData(GameWorld world, ECarID carId)
    {
        if (carId == ECarID.None) return null;
        Dictionary<ECarID, CarData> cars = GetCarsSaves(world.ds, world.Data.savesTemplate, world.carsDb).cars;
        if (cars.TryGetValue(carId, out CarData? known)) return known;
        return cars[carId] = new CarData(carId);
    }

    /// <summary>Never saved.</summary>
    public static CarData? GetNewCarData(ECarID carId) => carId == ECarID.None ? null : new CarData(carId);

    /// <summary>
    /// Reads the record without going through GetCarsSaves, so PlayerCarsData must already exist
    /// when this is called. Null only for None.
    /// </summary>
    public static CarUpgradesData? GetCarUpgradesData(DataService dataService, ECarID carId)
    {
        if (carId == ECarID.None) return null;
        Dictionary<ECarID, CarUpgradesData> upgrades = dataService.GetData<PlayerCarsData>()!.upgrades;
        if (upgrades.TryGetValue(carId, out CarUpgradesData? known)) return known;
        return upgrades[carId] = new CarUpgradesData();
    }

    /// <summary>Never saved.</summary>
    public static CarUpgradesData? GetCarUpgradesDataFresh(ECarID carId) => carId == ECarID.None ? null : new CarUpgradesData();

    public static CarPartsStates GetCarPartsStates(GameWorld world, ECarID carId)
    {
        PlayerCarsData saves = GetCarsSaves(world.ds, world.Data.savesTemplate, world.carsDb);
        // Has to be asked before the next call, which fills an empty set of states: afterwards the
        // count would no longer tell a new car from a begun one, and the tutorial car would not
        // start half built.
        bool isNew = !saves.carParts.TryGetValue(carId, out CarPartsStates? known) || known.states.Count == 0;
        CarPartsStates states = GetCarPartsStates(saves, world.carsDb, carId);
        if (isNew && carId == GameConfig.ID_Tutor_Car_Assemble) BeginHalfBuilt(GetCarData(world, carId)!, states, world.carPartList.Car10PartsToSetUnistalled);
        return states;
    }

    /// <summary>
    /// Throws for a car without a parts config; GetCarPartsStatesFresh returns null there.
    /// </summary>
    public static CarPartsStates GetCarPartsStates(PlayerCarsData playerCarsData, CarsDB configDb, ECarID carId)
    {
        CarPartsConfig config = configDb.configs[carId];
        if (!playerCarsData.carParts.TryGetValue(carId, out CarPartsStates? saved)) playerCarsData.carParts[carId] = saved = new CarPartsStates(150);
        // MakeSaves stores an empty CarPartsStates for each car, so an existing but empty entry
        // also counts as new and is filled from the config.
        if (saved.states.Count == 0) return config.FillCarPartsStates(saved);

        // The car got new places since it was saved.
        foreach (CarDetailStateConfig place in config.partsConfigs)
            if (!saved.states.ContainsKey(place.placeId))
                saved.states.Add(place.placeId, GetStateFromConfig(place));
        return saved;
    }

    /// <summary>Never saved; null for a car without parts.</summary>
    public static CarPartsStates? GetCarPartsStatesFresh(CarsDB configDb, ECarID carId)
    {
        if (!configDb.configs.TryGetValue(carId, out CarPartsConfig? config)) return null;
        return config.FillCarPartsStates(new CarPartsStates(100));
    }

    /// <summary>Extras have to be bought: their places stay empty until then.</summary>
    public static CarPartData GetStateFromConfig(CarDetailStateConfig node) =>
        new(node.isOptional ? "" : node.ID, node.placeId, false, MakeScrewsState((int)node.AmountOfInteractionForAssemble, false));

    /// <summary>
    /// Indexes run from 0: a count of 3 gives bolts 0, 1 and 2, all in the same state. Zero gives
    /// an empty list, and a negative count throws.
    /// </summary>
    public static List<ScrewState> MakeScrewsState(int count, bool nodeAssembled)
    {
        var screws = new List<ScrewState>(count);
        for (int i = 0; i < count; i++) screws.Add(new ScrewState(i, nodeAssembled));
        return screws;
    }

    /// <summary>The player cannot choose a car he does not own.</summary>
    public static ECarID GetCorrectedCarId(ECarID carId, PlayerCarsData carsData)
    {
        // A car without any record passes unchanged; only None and a recorded but unpurchased car
        // fall back to the default.
        bool isMissing = carId == ECarID.None || carsData.cars.TryGetValue(carId, out CarData? car) && !car.isPurchased;
        return isMissing ? GameConstants.DefaultCar : carId;
    }

    /// <summary>The discount is a share of the price.</summary>
    public static Purchase TryPurchaseCar(ECarID carId, float discountAmount)
    {
        GameWorld world = GameWorld.Self;
        if (!world.carsDb.meta.TryGetValue(carId, out CarMetaData? meta)) return new Purchase(EPurchaseResult.FailedToFindID);
        CarData car = GetCarData(world, carId)!;
        // Asked before the purse is touched, so nobody pays twice. With AllCarsFree, GetCarData
        // has just marked the car as purchased, so the answer is AlreadyPurchased.
        if (car.isPurchased) return new Purchase(EPurchaseResult.AlreadyPurchased);

        // A cost of 20000 with a discount of 0.25 gives a price of 15000. The transaction is
        // worked out before paying so that a refusal can report it too: with 10000 in the purse
        // its newAmount is -5000.
        float money = world.purse.Money, price = (1 - discountAmount) * meta.purchaseCost;
        var transaction = new MoneyTransaction(money, money - price, price);
        if (!world.purse.TryPay(price, meta.viewName)) return new Purchase(EPurchaseResult.NotEnoughMoney, transaction);

        // Set only once TryPay has succeeded, and before CarBought is told, so that the car is
        // already owned when the news goes out.
        car.isPurchased = true;
        world.happenings.Tell(What.CarBought, carId.ToString());
        return new Purchase(EPurchaseResult.Success, transaction);
    }

    /// <summary>With a record for every car there is. Lost ones are made anew.</summary>
    public static PlayerCarsData GetCarsSaves(DataService dataService, SavesTemplate template, CarsDB carsDb)
    {
        // A record without a single car counts as lost and is replaced as a whole.
        if (dataService.GetData<PlayerCarsData>() is not { } saves || saves.IsInvalid()) dataService.PushData(saves = MakeSaves(template, carsDb));
        bool allFree = dataService.GetData<PlayerBonuses>()?.AllCarsFree == true;
        foreach (ECarID id in carsDb.meta.Keys)
        {
            if (!saves.cars.TryGetValue(id, out CarData? car)) saves.cars[id] = car = new CarData();
            // MakeSaves creates its plain records without an id, so it is stamped here on each
            // call.
            car.id = id;
            // Only grants: a car marked while AllCarsFree held stays purchased in the record after
            // the bonus is gone.
            car.isPurchased |= allFree;
        }
        return saves;
    }

    /// <summary>A record for every car there is; some have a history.</summary>
    public static PlayerCarsData MakeSaves(SavesTemplate template, CarsDB carsDb)
    {
        var saves = new PlayerCarsData();
        foreach (ECarID id in carsDb.meta.Keys)
        {
            saves.cars[id] = new CarData();
            saves.carParts[id] = new CarPartsStates();
            saves.upgrades[id] = new CarUpgradesData();
            saves.partsColors[id] = new CarPartsColorsData();
        }
        // Must follow the loop, which would otherwise overwrite these start states with plain
        // records.
        foreach (var start in template.carsStartStates.pairs) saves.cars[start.key] = RecordText.Copy(start.value);
        return saves;
    }

    /// <summary>The first car waits with half of its parts on, so that the first ones the player fits already show.</summary>
    static void BeginHalfBuilt(CarData car, CarPartsStates states, List<string> open)
    {
        foreach ((string place, CarPartData data) in states.states)
        {
            // An empty uid marks an extra that is not bought, so there is nothing to bolt down;
            // the places in the open list are left for the player.
            if (data.uid == "" || open.Contains(place)) continue;
            data.SetAllScrewsDown();
            data.isAssembledFirstTime = true;
        }
        car.isEngineInstalled = true;
    }
}
