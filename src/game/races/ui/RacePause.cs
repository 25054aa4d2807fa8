namespace Kestrum;

/// <summary>The race stands still: on with it, once more from the start, or out of it, and what that costs.</summary>
public sealed class RacePause : LeaveQuestion, IEveryFrame
{
    [Handed] readonly GameWorld world = null!;
    [Authored] Label where = null!, energy = null!;
    [Authored] RaceAgainButton again = null!;
    [Authored] MyButton settings = null!;

    /// <summary>Gives way to the settings.</summary>
    [Authored] SceneObject panel = null!;

    [NotAuthored] public Action? Leave { get; set; }
    [NotAuthored] public Action? BeginAnew { get; set; }

    /// <param name="settingsState">Its name.</param>
    public void Open(RaceDataContainer race, string settingsState)
    {
        panel.Active = true;
        where.Text = RLM.Translate(race.raceMeta.racePathSceneName);
        again.SetInteractable(again.Show(world, race));
        again.OverrideMainCallback(() =>
        {
            Close();
            BeginAnew?.Invoke();
        });
        settings.OverrideMainCallback(() =>
        {
            panel.Active = false;
            world.sm!.EnterOnNewLayer(settingsState, exitPreviousLayer: false, delay: 0);
        });
        // In a long race it may have come back already.
        energy.Object.Active = race.energyPaid > 0 && world.Data.gpd.playerEnergyPoints < GameConfig.MaxEnergyPoints;
        energy.Text = RLM.TranslateInsert("race_energy_gone", $"{race.energyPaid}");
        Ask(() => Leave?.Invoke());
    }

    public void EveryFrame(float seconds)
    {
        if (!panel.Active && world.sm?.GetCurrentState is not StateExtendedSettings) panel.Active = true;
    }
}
