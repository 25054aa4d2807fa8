namespace Kestrum;

/// <summary>Every top-level scene carries one. It is called once the scene is there, and opens it with the steps that hang beside it.</summary>
public class EntryPoint : Component
{
    // The first pictures of a place are the dearest, and who comes to work opens no shop at once.
    const int MillisecondsToLookRound = 5000;

    /// <summary>What opens right when he arrives; it is read before.</summary>
    public List<Template> first = [];

    /// <summary>What the player may soon look at here. It is read while he looks round, so that no screen makes him wait when he opens it first.</summary>
    public List<Template> soon = [];

    /// <summary>Where most go from here.</summary>
    public string next = "";

    CancellationTokenSource? closed;
    [Handed] protected readonly GameWorld world = null!;

    /// <summary>What nothing here wears when he arrives, but soon may.</summary>
    protected virtual Material[] WornLater => world.highlightConfig.WornLater;

    public virtual void Init(GameWorld world)
    {
        closed = new CancellationTokenSource();
        Stage.Tasks.Forget(OpenAndShow(closed.Token));
    }

    /// <summary>In the order of the content, as many in a frame as the loading screen has time for.</summary>
    protected virtual async Task Open(CancellationToken token)
    {
        var slice = new Slice(Stage);
        foreach (SceneStep step in Object.Components.OfType<SceneStep>().ToArray())
        {
            await step.Run(world, token);
            await Stage.StartNew();
            await slice.PauseIfLong();
            if (token.IsCancellationRequested) return;
        }
    }

    protected override void OnDisabled()
    {
        closed?.Cancel();
        closed?.Dispose();
        closed = null;
    }

    async Task ReadAhead(CancellationToken token)
    {
        if (next == "") await Stage.Tasks.Delay(MillisecondsToLookRound, token);
        else await Stage.Scenes.ReadAhead(next);
        foreach (Template one in soon)
        {
            await Stage.Tasks.NextFrame(token);
            await Stage.Scenes.TemplateAsync(one.Path);
        }
    }

    /// <summary>Whoever waits for a scene that cannot be opened is told so, and shown the way back.</summary>
    async Task OpenAndShow(CancellationToken token)
    {
        try
        {
            _ = Stage.Physics; // the first place with things that fall may be read while one plays in this one, and to make their world takes longer than a frame
            await Open(token);
            foreach (Template one in first) await Stage.Scenes.TemplateAsync(one.Path);
            Task collected = world.sceneService.CollectGarbage();
            await Stage.Drawing.Rehearse(() => world.sceneService.ClearUp(collected), WornLater);
            await SpareMemory.CollectNewBeside();
            if (token.IsCancellationRequested) return;
            world.sceneService.HasArrived();
            LoadingPanel.Instance?.FadeOut(null);
            Stage.Tasks.Forget(ReadAhead(token));
        }
        catch (Exception exception) when (!token.IsCancellationRequested)
        {
            Clog.LogException(exception);
            TroublePanel.Show("trouble_scene", exception);
        }
    }
}
