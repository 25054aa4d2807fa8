namespace Kestrum;

/// <summary>What a quest brings into the world while it runs: the things it is about, and who waits for them.</summary>
public class Logic : Component
{
    /// <summary>The quest it belongs to.</summary>
    public string questId = "";

    [Handed] protected readonly GameWorld world = null!;

    [NotAuthored] public bool logicStarted { get; private set; }

    public virtual void StartLogic() => logicStarted = true;

    /// <summary>The quest was given up or has failed.</summary>
    public virtual void UnloadAsAbandoned() => Object.Destroy();

    /// <summary>A dialogue tells something.</summary>
    public virtual void Signal(string str, int number) => Clog.Log($"Signal received: {str} {number}");
}
