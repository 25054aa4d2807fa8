namespace Kestrum;

/// <summary>Once more from the start, or on to the next race, with its price in energy where that runs short.</summary>
public sealed class RaceAgainButton : MyButton
{
    [Authored] Label price = null!;
    [Authored] LocalizedTextPrinter what = null!;
    [Authored] SceneObject repeats = null!;

    /// <summary>All that speaks of it.</summary>
    [Authored] List<SceneObject> cost = [];

    public void OfferNext()
    {
        repeats.Active = false;
        what.TranslatePrintNow("race_next");
    }

    /// <summary>False when the player cannot afford it.</summary>
    public bool Show(GameWorld world, RaceDataContainer race)
    {
        bool isFree = race.raceMode != RaceMode.Default || world.Data.bonusData.HasInfiniteEnergy;
        foreach (SceneObject part in cost) part.Active = !isFree && world.Data.IsEnergyShortFor(race.raceMeta.energyCost);
        price.Text = $"{race.raceMeta.energyCost}";
        return isFree || CareerRaces.HasEnergy(world, race.raceMeta);
    }
}
