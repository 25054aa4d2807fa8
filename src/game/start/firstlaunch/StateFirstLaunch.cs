/*
 * Keeps the game on the first-launch page until the player goes on: Enter shows the page and hands
 * it Play as its callback, and Play sets the consent and tutorial flags before it asks for the
 * assemble scene.
 */
namespace Kestrum;

/// <summary>A new player chooses his face and name; then the workshop opens.</summary>
public sealed class StateFirstLaunch(FirstLaunchUI ui, InterSceneLoading loadingUI, GameStateMachine sm) : StateBase(sm)
{
    /// <summary>
    /// Set by the first Play and not cleared afterwards, so a second call only logs an error and
    /// the scene is asked for once.
    /// </summary>
    bool _playStarted;

    public override Task Enter(CancellationToken token)
    {
        loadingUI.Hide();
        ui.Show(Play);
        ui.settingsBtn.AddMainCallback(Settings);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        Agree();
        ui.Hide();
        return Task.CompletedTask;
    }

    void Settings() => _sm.EnterOnNewLayer<StateSettingsMenu>();

    void Play()
    {
        if (_playStarted)
        {
            Clog.LogError("Play called twice");
            return;
        }
        _playStarted = true;
        Agree();
        ui.Hide();
        SkipTutorials(ui.world.Data.gpd, ui.world.gameConfig);
        ui.world.sceneService.LoadAssembleScene(skipLoading: false);
    }

    /// <summary>Whichever way he goes on, he has read what is written down of him.</summary>
    void Agree() => ui.world.Data.gpd.audioFormConsent = ui.world.Data.gpd.formConsent2 = true;

    /// <summary>
    /// Skipping the assembling tutorial alone also ends the after-race dialogue, but leaves
    /// firstLaunchRacePlayed as it was.
    /// </summary>
    static void SkipTutorials(GlobalPlayerData player, GameConfig config)
    {
        TutorialData tutorial = player.tutorialData;
        if (config.alwaysSkipRaceTutorial || player.quality == EQuality.Low) tutorial.firstLaunchRacePlayed = tutorial.afterRaceTutorDialogueFinished = true;
        if (config.alwaysSkipAssemblingTutorial) tutorial.afterRaceTutorDialogueFinished = tutorial.firstCarAssembleCompleted = true;
    }
}
