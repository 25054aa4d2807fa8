using System.Diagnostics;

namespace Kestrum;

/// <summary>The running game: its window, its stage, and what a demo can do with them.</summary>
public sealed class Game(Window window, Stage stage) : IDemoGame
{
    // Frames without a picture run far ahead of the disk, so a load may take long by the clock of the game.
    const float DemoFrame = 1f / 60, LongestLoad = 60, LeastMoment = 0.001f, LongestMoment = 0.1f;

    string pictures = "";
    readonly List<string> wanted = [];
    readonly Stopwatch lastFrame = Stopwatch.StartNew();
    bool isLoading;

    /// <summary>The line of the demo at which the game is to be started again; 0 when it is not.</summary>
    public int RestartsAfterLine { get; private set; }

    /// <summary>Then nothing is saved there yet, and the same accounts can be reached.</summary>
    public bool RestartsElsewhere { get; private set; }

    public IEnumerable<DemoVerb> Verbs =>
    [
        .. DemoVerbsAttribute.In(ContentFolder.Code), DemoHands.Verb, DemoScene.Verb, Cheats.Verb, Cheats.MenuVerb,
        new("restart", Restart) { BeginsAnew = true }, new("restart elsewhere", Restart) { BeginsAnew = true }, new("sleep until the next evening", Sleep) { BeginsAnew = true },
        DemoVerb.Expect("arrived", _ => HasArrived, patience: 20 * LongestLoad),
    ];

    public void TakePicture(string name) => wanted.Add(name);

    /// <summary>False when a demo failed.</summary>
    public bool Run(LaunchOptions options)
    {
        pictures = options.Shots;
        stage.Log.Written += Console.WriteLine;
        stage.Input.HasTouchScreen = options.IsTouched;
        stage.Content.Watch();
        using SoundRecording? recording = options.Sound is { } file ? new SoundRecording(stage, file) : null;
        window.Show(stage);
        if (options is { Scene: null, Demo: { } demo }) options = options with { Scene = DemoScene.Of(FileOf(demo)) };
        if (options is { Demo: not null, Data: { } garage }) DemoClock.GoOn(garage);
        Begin(options);

        if (options.Demo != null) return Play(options);
        if (options.Measures)
        {
            if (GameWorld.Self.race != null) AwaitStart();
            stage.Scenes.Active.Roots.Select(root => root.GetInTree<MeasuredFrom>()).FirstOrDefault(from => from != null)?.Bring();
            Measurement.Print(window, stage, stage.Scenes.Active.Name, options.Reloads, options.DrawEvery);
        }
        else if (options.DrivesItself) return WatchRace(options);
        else if (options.Frames > 0 || options.Shot != null) RunFrames(Math.Max(options.Frames, 1), options.Shot);
        else window.Run(stage);
        return true;
    }

    /// <summary>A scene stands, and nothing lies over it but the news that it could not be opened.</summary>
    internal static bool HasArrived => GameWorld.Self?.gameInit is { } start && (start.Trouble == null ? start.IsDone : throw new DemoFailure(start.Trouble.Message))
        && (TroublePanel.IsOpen || !WorldState.IsSceneLoading && LoadingPanel.Instance?.IsCovering != true);

    void Begin(LaunchOptions options)
    {
        GlobalGameInit start = stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        if (options.Data != null) start.Saves = new SaveFolder(options.Data);
        start.Server = options.Online;
        start.QualityForNow = (EQuality?)(options.Quality - 1);
        if ((options.Race ?? LaunchOptions.ReadRace(options.Scene)) is { } race)
        {
            GameWorld.GetOrMake().raceForNow = new RaceForNow(race[0], race[1], race[2], options.DrivesItself);
            options = options with { Scene = RaceForNow.SceneOf(stage.Content, race) };
        }
        start.FirstScene = options.Scene;
        // Never in a player's hands.
        if (options.HasCheats) start.ServicesReady += static () => CheatUI.SpawnIfNot();
        start.MayFillScreen = start.HasAdBreaks = options.OnlyPlays;
        if (options.Scene == null) stage.Scenes.Load("boot");
        else ArriveAt(start);
    }

    /// <summary>Whoever names a scene wants to see it, not the way there.</summary>
    void ArriveAt(GlobalGameInit start)
    {
        // By the clock on the wall, since frames without a picture run far ahead of the disk. Moments in which a busy machine
        // had no time for this program hardly count.
        var clock = Stopwatch.StartNew();
        window.Draws = false;
        for (double waited = 0; !start.IsDone || WorldState.IsSceneLoading; waited += Math.Min(clock.Elapsed.TotalSeconds, LongestMoment))
        {
            clock.Restart();
            if (start.Trouble is { } trouble) throw new ContentException($"the game could not start: {trouble.Message}");
            window.RunFrame(DemoFrame);
            Thread.Sleep(1); // whoever reads files needs the processor more
            if (waited > LongestLoad) throw new ContentException($"the scene '{start.FirstScene}' never got ready; the lines above tell why");
        }
        window.Draws = true;
        LoadingPanel.Instance?.Off();
    }

    /// <summary>What a race costs shows only while it runs.</summary>
    void AwaitStart()
    {
        const float longest = 30;
        double begun = stage.Clock.Seconds;
        while (GameWorld.Self.race is { IsRunning: false } && stage.Clock.Seconds < begun + longest) window.RunFrame(DemoFrame);
    }

    /// <summary>From the grid to what the player gets.</summary>
    bool WatchRace(LaunchOptions options)
    {
        const float longest = 1500, untilRead = 12;
        double arrived = double.MaxValue;
        for (int frame = 0; stage.Clock.Seconds < longest && stage.Clock.Seconds < arrived + untilRead; frame++)
        {
            window.Draws = frame % options.DrawEvery == 0;
            window.RunFrame(DemoFrame);
            if (arrived < double.MaxValue || GameWorld.Self.race?.result is not { } result) continue;
            arrived = stage.Clock.Seconds;
            Console.WriteLine($"Place {result.Place} after {result.Time:0.00} s: {result.Money:0} and {result.ChallengeMoney:0} for challenges, {result.Experience:0} experience.");
        }
        return arrived < double.MaxValue;
    }

    void RunFrames(int count, string? shot)
    {
        for (int i = 0; i < count; i++) window.RunFrame(DemoFrame);
        if (shot != null) window.TakePicture(shot);
    }

    bool Play(LaunchOptions options)
    {
        string demo = options.Demo!;
        string file = FileOf(demo);
        DemoScript script = DemoScript.Read(file, File.ReadAllText(file), this, out List<Mistake> mistakes);
        if (mistakes.Count > 0) return !Report.Mistakes(mistakes);

        // Loading took so many frames or others. Unless the first step of physics falls into the first frame, a car that is driven
        // with the same keys takes another way each time.
        while (stage.Clock.StepShare > 0.01f) window.RunFrame(DemoFrame);
        DemoHands.Walks = static () => GameWorld.Self.player is { state.flags.IsInCar: false };
        DemoRun run = DemoRun.Start(script, this, options.AfterLine);
        for (int frame = 0; wanted.Count > 0 || (!run.IsDone && RestartsAfterLine == 0); frame++)
        {
            window.Draws = wanted.Count > 0 || frame % options.DrawEvery == 0;
            window.RunFrame(NextFrame());
            if (!window.HasDrawn) continue;
            foreach (string name in wanted) window.TakePicture(Path.Combine(pictures, $"{name}.png"));
            wanted.Clear();
        }
        if (RestartsAfterLine > 0)
        {
            stage.Quit();
            return true;
        }
        Console.WriteLine(run.Failure?.ToString() ?? $"{demo}: all {script.Steps.Count} steps went well in {stage.Clock.Seconds:0.0} seconds of game time.");
        return run.Failure == null;
    }

    /// <summary>
    /// While something loads, time goes as on the wall: frames without a picture run far ahead of the disk, and nobody should wait for
    /// minutes by the game's clock. Whoever arrives begins with a step of physics, as at the start.
    /// </summary>
    float NextFrame()
    {
        bool wasLoading = isLoading;
        isLoading = WorldState.IsSceneLoading || LoadingPanel.Instance?.IsCovering == true;
        float passed = (float)lastFrame.Elapsed.TotalSeconds;
        lastFrame.Restart();
        if (isLoading)
        {
            passed = Math.Clamp(passed, LeastMoment, LongestMoment);
            DemoClock.Loading += passed;
            return passed;
        }
        return wasLoading ? (1 - stage.Clock.StepShare) * stage.Clock.StepSeconds : DemoFrame;
    }

    static string FileOf(string demo)
    {
        string file = Path.Combine("demos", $"{demo}.txt");
        return File.Exists(file) ? file : throw new ContentException($"there is no demo '{demo}'; look into the folder 'demos'");
    }

    IEnumerator<Wait> Sleep(DemoStep step)
    {
        Diary.Write("night", "", 0);
        DemoClock.Sleep();
        return Restart(step);
    }

    IEnumerator<Wait> Restart(DemoStep step)
    {
        (RestartsAfterLine, RestartsElsewhere) = (step.Line, step.Written.EndsWith("elsewhere", StringComparison.Ordinal));
        yield return Wait.Frame;
    }
}
