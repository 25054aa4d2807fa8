/*
 * Fills the pause menu from the race at hand, then calls the inherited Open with the state's name.
 * Choosing the way back only sets a flag on the race, which RaceWayBack reads and clears in its
 * own EveryFrame.
 */
namespace Kestrum;

/// <summary>Tells which race waits, and what leaving it or beginning anew costs.</summary>
public sealed class RacePause : PauseMenu
{
    [Handed] readonly GameWorld world = null!;
    [Authored] Label where = null!, energy = null!;

    /// <param name="settingsState">Its name.</param>
    public void Open(RaceDataContainer race, string settingsState)
    {
        where.Text = RLM.Translate(race.raceMeta.racePathSceneName);
        ((RaceAgainButton)again).Show(world, race);
        // The same condition under which RaceWayBack looks at the flag; otherwise the button would
        // do nothing.
        wayBack.Object.Active = race is { IsRunning: true, raceMeta.raceType: not ERaceType.DragRace };
        GoBack = () => race.AsksForWayBack = true;
        energy.Object.Active = race.energyPaid > 0 && world.Data.IsEnergyShortFor(race.energyPaid);
        energy.Text = RLM.TranslateInsert("race_energy_gone", $"{race.energyPaid}");
        Open(settingsState);
    }
}
