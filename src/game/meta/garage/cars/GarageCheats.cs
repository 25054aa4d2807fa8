namespace Kestrum;

[Cheats("Car", "car-body")]
sealed class GarageCheats(GameWorld world)
{
    /// <summary>As if the player had listened to so many sponsors for it.</summary>
    [Icon("sponsor"), Owned]
    public string SponsorsForCar(ECarID car, int count = 1)
    {
        for (int i = 0; i < count; i++)
            if (CarOffers.CountCard(world, car)) return "it is his";
        return $"{CarsDataService.GetCarData(world, car)!.adsWatched} of {world.carsDb.meta[car].adsToPurchase}";
    }

    /// <summary>Back to the showroom, and nobody has listened to anybody.</summary>
    [Icon("undo")]
    public void SellCar(ECarID car) => CarsDataService.GetCarsSaves(world.ds, world.Data.savesTemplate, world.carsDb).cars[car] = new CarData { id = car };
}
