namespace Kestrum;

/// <summary>Over a race of the career, and over a drive without one, lie messages and the way out.</summary>
public sealed class RaceScreen : Component
{
    [Handed] readonly GameWorld world = null!;

    /// <summary>The state that shows them.</summary>
    public string settings = nameof(StateSettingsMenu);

    /// <summary>What it says of the energy that the start took.</summary>
    public LeaveQuestion? question;
    public Label? energy;

    public void AskToLeave(Action whenLeft)
    {
        int paid = world.race?.energyPaid ?? 0;
        // In a long race it may have come back already.
        energy!.Object.Active = paid > 0 && world.Data.gpd.playerEnergyPoints < GameConfig.MaxEnergyPoints;
        energy.Text = RLM.TranslateInsert("race_energy_gone", $"{paid}");
        question!.Ask(whenLeft);
    }

    public void OpenSettings()
    {
        if (Stage.Input.WasPressed(Key.East)) return; // at the wheel this button brings the car back to the road
        if (world is { sm: { } machine } && world.race?.IsRunning != false && !WorldState.UIInputBlocked) machine.EnterOnNewLayer(settings, exitPreviousLayer: true, delay: 0);
    }
}
