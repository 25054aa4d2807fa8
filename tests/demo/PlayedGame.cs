using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>The real game without a window, played with the steps of a demo.</summary>
sealed class PlayedGame : IDemoGame, IDisposable
{
    readonly TestStage test = new(GameContent.Shared);

    public PlayedGame(SaveFolder folder, string scene = "desert")
    {
        GameWorld.Self?.accounts = null; // those of the last game lie beside its folder
        GlobalGameInit start = test.Stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        (start.Saves, start.FirstScene) = (folder, scene);
        while (!start.IsDone || WorldState.IsSceneLoading)
        {
            test.Run(1, 1f / 60);
            Thread.Sleep(1); // files are read beside the game
        }
    }

    public IEnumerable<DemoVerb> Verbs =>
    [
        .. DemoVerbsAttribute.In(Kestrum.ContentFolder.Code), Cheats.Verb, Cheats.MenuVerb,
        DemoVerb.Expect("arrived", _ => !WorldState.IsSceneLoading && LoadingPanel.Instance?.IsCovering != true, patience: 600),
        DemoVerb.Expect("shown WORD", step => GameWorld.Self.mainCarView is { } car && car.IsAlive() && car.carId.ToString() == step.Text, patience: 600),
    ];

    public void Do(string steps)
    {
        DemoScript script = DemoScript.Read("steps", $"for builders\n{steps}", this, out List<Mistake> mistakes);
        Assert.Empty(mistakes);
        DemoRun run = DemoRun.Start(script, this);
        while (!run.IsDone)
        {
            test.Run(1, 1f / 60);
            if (WorldState.IsSceneLoading) Thread.Sleep(1);
        }
        Assert.Null(run.Failure);
    }

    public void TakePicture(string name) { }

    public void Dispose()
    {
        test.Stage.Quit();
        test.Dispose();
        WorldState.LetGoOfAll(); // what he was about counts for the whole program
    }
}
