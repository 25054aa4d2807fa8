namespace Kestrum;

/// <summary>The running game: its window, its stage, and what a demo can do with them.</summary>
public sealed class Game(Window window, Stage stage) : IDemoGame
{
    const string FirstScene = "workshop";
    const float DemoFrame = 1f / 60;

    string pictures = "";

    public IEnumerable<DemoVerb> Verbs => InterfaceVerbs.All;

    public void TakePicture(string name) => window.TakePicture(Path.Combine(pictures, $"{name}.png"));

    /// <summary>False when a demo failed.</summary>
    public bool Run(LaunchOptions options)
    {
        pictures = options.Shots;
        stage.Log.Written += Console.WriteLine;
        if (options.Quality is { } tier) stage.Drawing.Quality = Quality.OfTier(tier);
        stage.Input.HasTouchScreen = options.IsTouched;
        stage.Content.Watch();
        PrepareWorld(options.Data is { } folder ? new SaveFolder(folder) : SaveFolder.OfGame("Kestrum"));
        stage.Scenes.Load(options.Scene ?? FirstScene);

        if (options.Demo != null) return Play(options.Demo);
        if (options.Measures)
        {
            Measurement.Print(window, stage, options.Scene ?? FirstScene, options.Reloads);
            return true;
        }
        if (options.Frames > 0 || options.Shot != null) RunFrames(Math.Max(options.Frames, 1), options.Shot);
        else window.Run(stage);
        return true;
    }

    void PrepareWorld(SaveFolder saves)
    {
        GameWorld world = GameWorld.GetOrMake();
        world.gameConfig = stage.Content.Asset<GameConfig>("config/game");
        world.sceneDb = stage.Content.Asset<SceneDB>("config/scenes");
        world.ds = new DataService(saves);
        world.Data.gpd = LoadOrMake<GlobalPlayerData>();
        world.Data.statsData = LoadOrMake<GlobalStats>();
        world.Data.bonusData = LoadOrMake<PlayerBonuses>();
        RLM.Init((int)world.Data.gpd.language);
        stage.Scenes.Loaded += (scene, additive) =>
        {
            if (!additive) scene.Roots.Select(root => root.Get<EntryPoint>()).FirstOrDefault(entry => entry != null)?.Init(world);
        };

        T LoadOrMake<T>() where T : class, new()
        {
            if (!world.ds.TryLoad<T>()) world.ds.PushData(new T());
            return world.ds.GetData<T>()!;
        }
    }

    void RunFrames(int count, string? shot)
    {
        window.Show(stage);
        for (int i = 0; i < count; i++) window.RunFrame(DemoFrame);
        if (shot != null) window.TakePicture(shot);
    }

    bool Play(string demo)
    {
        string file = Path.Combine("demos", $"{demo}.txt");
        DemoScript script = DemoScript.Read(file, File.ReadAllText(file), this, out List<Mistake> mistakes);
        if (mistakes.Count > 0) return !Report.Mistakes(mistakes);

        window.Show(stage);
        DemoRun run = DemoRun.Start(script, this);
        while (!run.IsDone) window.RunFrame(DemoFrame);
        Console.WriteLine(run.Failure?.ToString() ?? $"{demo}: all {script.Steps.Count} steps went well in {stage.Clock.Seconds:0.0} seconds of game time.");
        return run.Failure == null;
    }
}
