using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Plays in the real workshop without a window, with the steps of a demo.</summary>
[Collection(TheWorld.Name)]
public sealed class WorkshopDayTests : IDisposable
{
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void TheNextDayEverythingIsWhereThePlayerLeftIt()
    {
        (Vector3 Wheel, Vector3 Wrench) left = default;
        Play("""
            take "battery"
            fit it
            take "wrench"
            tighten "battery"
            take "door fl"
            fit it
            look at "door fl"
            press alternative
            take "wheel rr"
            walk to "door fr"
            drop it
            wait 4
            """, () => left = Places());
        Play("""
            expect tight "battery"
            expect installed "door fl"
            expect open "door fl"
            wait 1
            """, () =>
        {
            (Vector3 wheel, Vector3 wrench) = Places();
            Assert.True(Vector3.Distance(left.Wheel, wheel) < 0.1f, $"the wheel lay at {left.Wheel}, now at {wheel}");
            Assert.True(Vector3.Distance(left.Wrench, wrench) < 0.1f, $"the wrench lay at {left.Wrench}, now at {wrench}");
        });
    }

    [Fact]
    public void ACarOnTheRoadHasLeftTheWorkshop() => Play("wait 0.1", () =>
    {
        CarView car = GameWorld.Self.mainCarView!;
        Assert.True(car.State.isInsideGarage);
        car.Transform.Position += Vector3.UnitZ * 20;
        for (int i = 0; i < 2; i++) GameWorld.Self.player!.LateFrame(0);
        Assert.False(car.State.isInsideGarage);
    });

    static (Vector3, Vector3) Places() =>
        (GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart("wheel rr")!.Transform.Position, Stage.Current.Scenes.FindFirst<Wrench>()!.Transform.Position);

    void Play(string steps, Action look)
    {
        using var test = new TestStage(GameContent.Shared);
        GlobalGameInit start = test.Stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        (start.Saves, start.FirstScene) = (folder, "workshop");
        while (!start.IsDone || WorldState.IsSceneLoading)
        {
            test.Run(1, 1f / 60);
            Thread.Sleep(1); // files are read beside the game
        }
        var game = new BlindGame();
        DemoScript script = DemoScript.Read("steps", steps, game, out List<Mistake> mistakes);
        Assert.Empty(mistakes);
        DemoRun run = DemoRun.Start(script, game);
        while (!run.IsDone) test.Run(1, 1f / 60);
        Assert.Null(run.Failure);
        look();
        test.Stage.Quit();
    }

    sealed class BlindGame : IDemoGame
    {
        public IEnumerable<DemoVerb> Verbs => PlayerVerbs.All;
        public void TakePicture(string name) { }
    }
}
