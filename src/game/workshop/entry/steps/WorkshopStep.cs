/*
 * Puts this workshop's scene, car spawner and state machine into the world for the steps that read
 * them there, and takes the scene out again when disabled.
 */
namespace Kestrum;

/// <summary>From now on everybody finds what stands in this workshop.</summary>
public sealed class WorkshopStep : SceneStep
{
    [Handed] readonly GameWorld world = null!;
    public AssemblingScene scene = new();
    public CarSpawner carSpawner = null!;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.ClearNulls();
        world.sm = Object.GetOrAdd<GameStateMachine>();
        (world.assemblingScene, world.carSpawner) = (scene, carSpawner);
        carSpawner.Init(world);
        carSpawner.SetSpawnPoint(scene.carSpawnPoint);
        scene.garageDoors?.SetClosed();
        WorldState.LetGoOfAll();
        WorldState.Open(EGameMode.Assembling);
        return Task.CompletedTask;
    }

    protected override void OnDisabled()
    {
        // Another workshop may have registered its own scene by then, and that one must stay.
        if (world.assemblingScene == scene) world.assemblingScene = null;
    }
}
