namespace Kestrum;

/// <summary>Over a race of the career, and over a drive without one, lie messages and the way out.</summary>
public sealed class RaceScreen : Component
{
    /// <summary>The state that shows them.</summary>
    public string settings = nameof(StateSettingsMenu);

    public void OpenSettings()
    {
        if (Stage.Input.WasPressed(Key.East)) return; // at the wheel this button brings the car back to the road
        if (GameWorld.Self is { sm: { } machine } world && world.race?.IsRunning != false && !WorldState.UIInputBlocked) machine.EnterOnNewLayer(settings, exitPreviousLayer: true, delay: 0);
    }
}
