namespace Kestrum;

[Cheats("Car", "car-body")]
static class GarageCheats
{
    static GameWorld World => GameWorld.Self;

    /// <summary>As if the player had listened to so many sponsors for it.</summary>
    [Icon("sponsor")]
    public static string SponsorsForCar(ECarID car, int count = 1)
    {
        for (int i = 0; i < count; i++)
            if (CarOffers.CountCard(World, car)) return "it is his";
        return $"{CarsDataService.GetCarData(World, car)!.adsWatched} of {World.carsDb.meta[car].adsToPurchase}";
    }

    /// <summary>Back to the showroom, and nobody has listened to anybody.</summary>
    [Icon("undo")]
    public static void SellCar(ECarID car) => CarsDataService.GetCarsSaves(World.ds, World.Data.savesTemplate, World.carsDb).cars[car] = new CarData { id = car };
}
