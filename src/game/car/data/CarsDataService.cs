namespace Kestrum;

/// <summary>The way to what is saved of the cars. It makes what is missing, so that a new car needs no migration.</summary>
public static class CarsDataService
{
    public static CarData? GetCarData(GameWorld world, ECarID carId)
    {
        if (carId == ECarID.None) return null;
        Dictionary<ECarID, CarData> cars = GetCarsSaves(world).cars;
        if (cars.TryGetValue(carId, out CarData? known)) return known;
        return cars[carId] = new CarData(carId);
    }

    /// <summary>Never saved.</summary>
    public static CarData? GetNewCarData(ECarID carId) => carId == ECarID.None ? null : new CarData(carId);

    public static CarUpgradesData? GetCarUpgradesData(DataService dataService, ECarID carId)
    {
        if (carId == ECarID.None) return null;
        Dictionary<ECarID, CarUpgradesData> upgrades = dataService.GetData<PlayerCarsData>()!.upgrades;
        if (upgrades.TryGetValue(carId, out CarUpgradesData? known)) return known;
        return upgrades[carId] = new CarUpgradesData();
    }

    /// <summary>Never saved.</summary>
    public static CarUpgradesData? GetCarUpgradesDataFresh(ECarID carId) => carId == ECarID.None ? null : new CarUpgradesData();

    public static CarPartsStates GetCarPartsStates(GameWorld world, ECarID carId) => GetCarPartsStates(GetCarsSaves(world), world.carsDb, carId);

    public static CarPartsStates GetCarPartsStates(PlayerCarsData playerCarsData, CarsDB configDb, ECarID carId)
    {
        CarPartsConfig config = configDb.configs[carId];
        if (!playerCarsData.carParts.TryGetValue(carId, out CarPartsStates? saved)) playerCarsData.carParts[carId] = saved = new CarPartsStates(150);
        if (saved.states.Count == 0) return config.FillCarPartsStates(ref saved);

        // The car got new places since it was saved.
        foreach (string place in config.configs.Keys)
            if (!saved.states.ContainsKey(place))
                saved.states.Add(place, new CarPartData(place, place, false, null));
        return saved;
    }

    /// <summary>Never saved; null for a car without parts.</summary>
    public static CarPartsStates? GetCarPartsStatesFresh(CarsDB configDb, ECarID carId)
    {
        if (!configDb.configs.TryGetValue(carId, out CarPartsConfig? config)) return null;
        var fresh = new CarPartsStates(100);
        return config.FillCarPartsStates(ref fresh);
    }

    public static CarPartData GetStateFromConfig(CarDetailStateConfig node) =>
        new(node.ID, node.placeId, false, MakeScrewsState((int)node.AmountOfInteractionForAssemble, false));

    public static List<ScrewState> MakeScrewsState(int count, bool nodeAssembled)
    {
        var screws = new List<ScrewState>(count);
        for (int i = 0; i < count; i++) screws.Add(new ScrewState(i, nodeAssembled));
        return screws;
    }

    /// <summary>The player cannot choose a car he does not own.</summary>
    public static ECarID GetCorrectedCarId(ECarID carId, PlayerCarsData carsData)
    {
        bool isMissing = carId == ECarID.None || carsData.cars.TryGetValue(carId, out CarData? car) && !car.isPurchased;
        return isMissing ? GameConstants.DefaultCar : carId;
    }

    /// <summary>The discount is a share of the price.</summary>
    public static Purchase TryPurchaseCar(ECarID carId, float discountAmount)
    {
        GameWorld world = GameWorld.Self;
        if (!world.carsDb.meta.TryGetValue(carId, out CarMetaData? meta)) return new Purchase(EPurchaseResult.FailedToFindID);
        CarData car = GetCarData(world, carId)!;
        if (car.isPurchased) return new Purchase(EPurchaseResult.AlreadyPurchased);

        float money = world.Data.gpd.moneyAmount, price = (1 - discountAmount) * meta.purchaseCost;
        var transaction = new MoneyTransaction(money, money - price, price);
        if (money < price) return new Purchase(EPurchaseResult.NotEnoughMoney, transaction);

        car.isPurchased = true;
        world.Data.statsData.carsPurchased++;
        world.Data.gpd.UpdateMoney(transaction.newAmount);
        return new Purchase(EPurchaseResult.Success, transaction);
    }

    /// <summary>With a record for every car there is.</summary>
    public static PlayerCarsData GetCarsSaves(GameWorld world)
    {
        if (world.ds.GetData<PlayerCarsData>() is not { } saves) world.ds.PushData(saves = new PlayerCarsData());
        bool allFree = world.Data.bonusData?.AllCarsFree == true;
        foreach (ECarID id in world.carsDb.meta.Keys)
        {
            if (!saves.cars.TryGetValue(id, out CarData? car)) saves.cars[id] = car = new CarData();
            car.id = id;
            car.isPurchased |= allFree;
        }
        return saves;
    }
}
