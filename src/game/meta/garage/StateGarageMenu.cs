namespace Kestrum;

/// <summary>The garage, where the player comes back to from everywhere.</summary>
public sealed class StateGarageMenu(GameWorld world, GameStateMachine sm, MainMenuUI menu, CarOnShow onShow) : StateBase(sm)
{
    /// <summary>Where the car stands free of the menu.</summary>
    static readonly Vector2 aside = new(15.5f, 7);

    /// <summary>Where he went from here: he goes on down the list.</summary>
    Control? chosen;

    public override Task Enter(CancellationToken token)
    {
        LastMenuScreen from = world.Data.gpd.lastMenuScreen;
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Menu;
        WorldState.Arrive();
        world.menuCamController?.aside = aside;
        onShow.Show(world.Data.gpd.carId);
        menu.common?.Object.Active = true;
        menu.common?.InitBasicPlayerInfo(world);
        menu.common?.AllowNameChange(true);
        menu.common?.settingsBtn?.AddMainCallback(Settings);
        if (menu.common != null) GarageWay.ShowThoseThatLeadSomewhere(menu.common.Object);

        GarageMenuUI hub = menu.garageMenu!;
        hub.Show(world);
        menu.common?.level?.TellNews(world);
        hub.workshopBtn.AddMainCallback(Workshop);
        hub.settingsBtn.AddMainCallback(Settings);
        hub.quitBtn.AddMainCallback(Quit);
        // Whoever came home from a race or a job went on from there, and has not been here yet.
        chosen ??= GarageWay.FindTo(GarageEntryPoint.StateOf(from), hub.Object);
        if (chosen is { IsRunning: true }) menu.Stage.Interface.Focus.Take(chosen);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        chosen = menu.Stage.Interface.Focus.Control;
        menu.common?.AllowNameChange(false);
        menu.garageMenu!.Object.Active = false;
        menu.common?.Object.Active = false;
        WorldState.Arrive();
        return Task.CompletedTask;
    }

    /// <summary>A car that is still on its way into the garage would arrive in the workshop.</summary>
    void Workshop() => Leave(() => world.sceneService.LoadAssembleScene(skipLoading: false, first: onShow.Changing));
    void Settings() => Leave(() => _sm.EnterOnNewLayer<StateSettingsMenu>());
    void Quit() => menu.Stage.Leave();

    // Two quick clicks must not lead to two places.
    static void Leave(Action way)
    {
        if (!WorldState.TryLeave()) return;
        way();
    }
}
