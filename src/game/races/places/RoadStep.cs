namespace Kestrum;

/// <summary>What every drive away from home begins with, whether somebody races there or not.</summary>
public abstract class RoadStep : SceneStep
{
    public CarSpawner carSpawner = null!;
    public Template screen = null!;

    /// <summary>Returns what is on the screen.</summary>
    protected SceneObject Begin(GameWorld world, EGameMode mode, out GameStateMachine machine)
    {
        world.ClearNulls();
        world.sm = machine = Object.GetOrAdd<GameStateMachine>();
        WorldState.Open(mode);
        world.carSpawner = carSpawner;
        carSpawner.Init(world);
        SceneObject shown = screen.Spawn();
        world.uis.ParentCanvas = shown.Get<Canvas>();
        return shown;
    }
}
