namespace Kestrum;

/// <summary>The settings in the middle of play: the game stands still, and there is a way back to the garage.</summary>
public sealed class StateExtendedSettings(GameStateMachine sm, SettingsUI ui, bool pauseGame) : StateBase(sm)
{
    /// <summary>For who has something to ask before he goes home. Until it is answered nobody quits the game either.</summary>
    public Action? WayHome { get; set; }

    public override Task Enter(CancellationToken token)
    {
        (ui.ReturnCallback, ui.MenuCallback) = (Close, ToMenu);
        if (WayHome != null) ui.quitBtn?.Object.Active = false;
        ui.InitAndShow();
        ui.world.attention?.Take(this, Holds.Everything);
        if (pauseGame) ui.Stage.Clock.Pause(this);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        GoOn();
        ui.world.attention?.GiveBack(this);
        if (ui.IsAlive()) ui.HideAfterShow();
        return Task.CompletedTask;
    }

    void Close()
    {
        GoOn();
        _sm.ReturnToAnyPrevious();
    }

    void ToMenu()
    {
        if (WayHome != null)
        {
            Close();
            WayHome();
            return;
        }
        WorldState.TryLeave();
        GoOn();
        ui.world.sceneService.SaveGame();
        ui.world.sceneService.LoadMainMenuScene(skipLoading: false);
    }

    void GoOn() => Stage.Current.Clock.GoOn(this);
}
