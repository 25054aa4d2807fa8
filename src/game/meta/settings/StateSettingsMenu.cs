/*
 * Shows the settings page and, on return, goes back to the state before; the page is spawned on
 * the first visit and used again as long as it is alive.
 */
namespace Kestrum;

/// <summary>The settings over a menu.</summary>
public sealed class StateSettingsMenu(GameWorld world, GameStateMachine sm) : StateBase(sm)
{
    SettingsUI? _ui;

    public override async Task Enter(CancellationToken token)
    {
        if (!_ui.IsAlive()) _ui = await world.uis.Spawn<SettingsUI>("ui_settings_menu");
        // A page that came after the cancelling stays in _ui, so the next visit need not spawn it.
        if (_ui == null || token.IsCancellationRequested) return;
        _ui.ReturnCallback = Return;
        _ui.InitAndShow();
        WorldState.Arrive();
    }

    public override Task Exit(CancellationToken token)
    {
        if (_ui.IsAlive()) _ui.HideAfterShow();
        return Task.CompletedTask;
    }

    void Return()
    {
        WorldState.Arrive();
        if (!_sm.ReturnToAnyPrevious()) Clog.LogError("Failed to return to prev state from settings");
    }
}
