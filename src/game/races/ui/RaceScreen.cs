namespace Kestrum;

/// <summary>Over a race lie messages and the way out.</summary>
public sealed class RaceScreen : Component, IEveryFrame
{
    [Handed] readonly GameWorld world = null!;

    /// <summary>The state that shows them.</summary>
    public string settings = nameof(StateSettingsMenu);

    /// <summary>Opens instead of the settings, and leads to them.</summary>
    public RacePause pause = null!;

    /// <summary>For fingers, who have no key for it.</summary>
    [Authored] SceneObject menuButton = null!;

    bool MayPause => world.race?.CanPause != false;

    public void OpenMenu()
    {
        if (Stage.Input.WasPressed(Key.East)) return; // at the wheel this button brings the car back to the road
        if (world is not { sm: { } machine } || !MayPause || WorldState.UIInputBlocked) return;
        if (world.race is { } race) pause.Open(race, settings);
        else machine.EnterOnNewLayer(settings, exitPreviousLayer: true, delay: 0);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        bool isShown = Stage.Input.HasTouchScreen && MayPause;
        if (menuButton.Active != isShown) menuButton.Active = isShown;
    }
}
