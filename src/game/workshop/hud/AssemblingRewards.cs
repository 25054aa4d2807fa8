namespace Kestrum;

/// <summary>Each reward comes once for each car, however often the car is taken apart.</summary>
static class AssemblingRewards
{
    /// <summary>True for one that nobody has had yet; it counts as taken from now on.</summary>
    public static bool Claim(CarData car, float at)
    {
        ref bool claimed = ref FlagOf(car, at);
        return !claimed && (claimed = true);
    }

    /// <summary>The first one that the player does not have.</summary>
    public static ECarID NextCar(GameWorld world)
    {
        Dictionary<ECarID, CarData> owned = world.ds.GetData<PlayerCarsData>()!.cars;
        foreach (CarSpritePair pair in world.unlockableCarsDb.cars)
            if (!owned.TryGetValue(pair.carID, out CarData? car) || !car.isPurchased)
                return pair.carID;
        return ECarID.None;
    }

    /// <summary>Where no car is left to give, money comes instead.</summary>
    public static ECarID Grant(GameWorld world, CarData built, AssemblingRewardData reward, int insteadOfCar)
    {
        GlobalPlayerData player = world.Data.gpd;
        switch (reward.rewardType)
        {
            case EAssemblingRewardType.Cash: player.AddMoney(reward.rewardAmount); break;
            case EAssemblingRewardType.Hint: player.AddHints(reward.rewardAmount); break;
            case EAssemblingRewardType.Fuel: player.AddEnergy(reward.rewardAmount); break;
            case EAssemblingRewardType.Car:
                ECarID next = built.claimedCarId = NextCar(world);
                if (next == ECarID.None) player.AddMoney(insteadOfCar);
                else CarsDataService.GetCarData(world, next)!.isPurchased = true;
                return next;
        }
        return ECarID.None;
    }

    static ref bool FlagOf(CarData car, float at)
    {
        if (at >= 1) return ref car.claimed100;
        if (at >= 0.75f) return ref car.claimed75;
        if (at >= 0.5f) return ref car.claimed50;
        return ref car.claimed25;
    }
}
