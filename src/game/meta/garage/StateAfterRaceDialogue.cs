namespace Kestrum;

/// <summary>Once, for whoever left his first car half built: Benno has a word with him, and it leads back to the car. Who skips it stays in the garage.</summary>
public sealed class StateAfterRaceDialogue(GameWorld world, GameStateMachine sm) : StateBase(sm)
{
    const string Words = "config/dialogues/dialogue tutorial after first race";

    CareerDialogueUI? _ui;

    TutorialData Passed => world.Data.gpd.tutorialData;

    public static bool IsWanted(GameWorld world) => world.Data.gpd.tutorialData is { firstCarPartInstalled: true, firstCarAssembleCompleted: false, afterRaceTutorDialogueFinished: false };

    public override async Task Enter(CancellationToken token)
    {
        // Whatever goes wrong with it, nobody waits for these words twice.
        Passed.SetAfterFirstRaceDialogueFinished();
        try
        {
            if (!_ui.IsAlive()) _ui = await world.uis.Spawn<CareerDialogueUI>("talk") ?? throw new InvalidOperationException("there is nothing to show a talk on");
            _ui.ShowDialogue(Stage.Current.Content.Asset<LevelDialogueData>(Words), Complete);
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
            _sm.EnterOnNewLayer<StateGarageMenu>();
        }
    }

    public override Task Exit(CancellationToken token) => Task.CompletedTask;

    void Complete()
    {
        if (!world.sm.IsAlive() || world.sm != _sm) return;
        if (_ui!.WasHeardOut) world.sceneService.LoadAssembleScene(skipLoading: false);
        else _sm.EnterOnNewLayer<StateGarageMenu>();
    }
}
