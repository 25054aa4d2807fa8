namespace Kestrum;

/// <summary>Something the player does in the workshop that takes him over for a while.</summary>
public abstract class AssemblingSubstate
{
    protected Action returnCallback = null!;
    protected GameWorld world = null!;

    public virtual Task<bool> Enter(GameWorld world, Action exitCallback)
    {
        (this.world, returnCallback) = (world, exitCallback);
        return Task.FromResult(false);
    }
}
