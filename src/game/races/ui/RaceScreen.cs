namespace Kestrum;

/// <summary>Over a race, and over a drive without one, lie messages and the way out.</summary>
public sealed class RaceScreen : Component
{
    [Handed] readonly GameWorld world = null!;

    /// <summary>The state that shows them.</summary>
    public string settings = nameof(StateSettingsMenu);

    /// <summary>Opens instead of the settings, and leads to them.</summary>
    public RacePause pause = null!;

    /// <summary>The same for who drives about without a race.</summary>
    public PauseMenu? rest;

    public void OpenMenu()
    {
        if (Stage.Input.WasPressed(Key.East)) return; // at the wheel this button brings the car back to the road
        if (world is not { sm: { } machine } || world.race?.IsRunning == false || WorldState.UIInputBlocked) return;
        if (world.race is { } race) pause.Open(race, settings);
        else if (rest != null)
        {
            rest.Leave = GoHome;
            rest.Open(settings);
        }
        else machine.EnterOnNewLayer(settings, exitPreviousLayer: true, delay: 0);
    }

    void GoHome()
    {
        if (WorldState.IsSceneLoading) return;
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }
}
