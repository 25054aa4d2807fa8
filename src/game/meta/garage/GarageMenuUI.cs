namespace Kestrum;

/// <summary>The player's home: his car in the middle, and beside it everything he can do.</summary>
public sealed class GarageMenuUI : Component
{
    public MyButton workshopBtn = null!, settingsBtn = null!, quitBtn = null!;

    /// <summary>Which car waits in the workshop; how many he has, and which one to save for.</summary>
    [Authored] Label carBuilt = null!, carsOwned = null!;

    /// <summary>They come in one after another, from their own border.</summary>
    [Authored] List<UICellFadeInPlace> panels = [];

    public void Show(GameWorld world)
    {
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        ECarID own = world.Data.gpd.carId;
        CarMetaData car = world.carsDb.meta[own];
        int built = CarData.PercentOf(CarsDataService.GetCarData(world, own)!.progress);
        carBuilt.Text = built < 100 ? $"{car.ShortName} {RLM.Percent(built)}" : car.ShortName;
        (int owned, int total) = CarOffers.Count(world.carsDb, world.Data.gpd, world.ds.GetData<PlayerCarsData>());
        string wish = CarOffers.FindNext(world, alsoGifts: true) is var next and not ECarID.None ? $" · {world.carsDb.meta[next].ShortName} {world.carsDb.meta[next].purchaseCost.ToString("N0", RLM.Culture)}" : "";
        carsOwned.Text = RLM.TranslateInsert2("cars_count", $"{owned}", $"{total}") + wish;
        Object.Active = true;
        foreach (UICellFadeInPlace panel in panels) panel.FadeIn();
    }
}
