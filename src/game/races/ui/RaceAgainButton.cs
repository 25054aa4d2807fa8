namespace Kestrum;

/// <summary>Onto a grid, this one or the next, with its price in energy where that runs short. Whoever is here already is never sent home for it: what he has left will do.</summary>
public sealed class RaceAgainButton : MyButton
{
    [Authored] Label price = null!;

    /// <summary>All that speaks of it.</summary>
    [Authored] List<SceneObject> cost = [];

    public void Show(GameWorld world, RaceDataContainer race) => Show(world, race.raceMeta, isFree: race.raceMode != RaceMode.Default);

    public void Show(GameWorld world, RaceMeta race, bool isFree = false)
    {
        isFree |= world.Data.bonusData.HasInfiniteEnergy;
        foreach (SceneObject part in cost) part.Active = !isFree && world.Data.IsEnergyShortFor(race.energyCost);
        price.Text = $"{race.energyCost}";
    }
}
