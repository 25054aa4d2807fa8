namespace Kestrum;

/// <summary>Every top-level scene carries one; it is called once the scene is there.</summary>
public abstract class EntryPoint : Component
{
    protected GameWorld world = null!;

    public abstract void Init(GameWorld world);
}
