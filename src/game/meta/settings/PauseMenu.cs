namespace Kestrum;

/// <summary>What he drives in stands still: on with it, once more from the start, into the settings, or out of it.</summary>
public class PauseMenu : LeaveQuestion, IEveryFrame
{
    [Handed] readonly GameWorld world = null!;
    [Authored] protected MyButton again = null!, wayBack = null!;
    [Authored] MyButton settings = null!;

    /// <summary>Gives way to the settings.</summary>
    [Authored] SceneObject panel = null!;

    [NotAuthored] public Action? Leave { get; set; }
    [NotAuthored] public Action? BeginAnew { get; set; }

    /// <summary>To the road, from wherever he got to.</summary>
    [NotAuthored] public Action? GoBack { get; set; }

    /// <param name="settingsState">Its name.</param>
    public void Open(string settingsState)
    {
        panel.Active = true;
        again.OverrideMainCallback(() =>
        {
            Close();
            BeginAnew?.Invoke();
        });
        wayBack.OverrideMainCallback(() =>
        {
            Close();
            GoBack?.Invoke();
        });
        settings.OverrideMainCallback(() =>
        {
            panel.Active = false;
            world.sm!.EnterOnNewLayer(settingsState, exitPreviousLayer: false, delay: 0);
        });
        Ask(() => Leave?.Invoke());
    }

    public void EveryFrame(float seconds)
    {
        if (!panel.Active && world.sm?.GetCurrentState is not StateExtendedSettings) panel.Active = true;
    }
}
