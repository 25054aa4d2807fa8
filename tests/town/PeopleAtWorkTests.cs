using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>In the real workshop, without a window.</summary>
[Collection(TheWorld.Name)]
public sealed class PeopleAtWorkTests : IDisposable
{
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void BennoFitsFivePartsAndThenHasHisTea()
    {
        using TestStage test = Open("workshop");
        AssistantAI benno = GameWorld.Self.assistantAI!;
        CarAssemblingContainer car = GameWorld.Self.mainCarView!.Assembler!.Container;
        int before = car.installedCount;
        benno.StartWorking();
        for (int second = 0; second < 150 && benno.IsWorking; second++) test.Run(60, 1f / 60);
        test.Run(60 * 20, 1f / 60);
        Assert.Equal(before + 5, car.installedCount);
        Assert.Equal("Drink Tea", benno.Object.Get<Animator>()!.StateOf());
    }

    TestStage Open(string scene)
    {
        var test = new TestStage(GameContent.Shared);
        GlobalGameInit start = test.Stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        (start.Saves, start.FirstScene) = (folder, scene);
        while (!start.IsDone || WorldState.IsSceneLoading)
        {
            test.Run(1, 1f / 60);
            Thread.Sleep(1);
        }
        return test;
    }
}
