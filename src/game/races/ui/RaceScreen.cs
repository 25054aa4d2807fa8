namespace Kestrum;

/// <summary>Over a race of the career lie messages and the way out.</summary>
public sealed class RaceScreen : Component
{
    public void OpenSettings()
    {
        if (GameWorld.Self is { race.IsRunning: true, sm: { } machine } && !WorldState.UIInputBlocked) machine.EnterOnNewLayer<StateSettingsMenu>();
    }
}
