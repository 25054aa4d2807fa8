/*
 * Hands the car, player and screen to the helpers the scene has, and decides whether the tutor
 * leads or only awaits the end. It returns early without a car, an assembler or the screen, so the
 * steps that make these come before it.
 */
namespace Kestrum;

/// <summary>Who helps to build the car, if there is one: the guide, the hints and Benno.</summary>
public sealed class HelpStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        AssemblingScene scene = world.assemblingScene!;
        if (world.mainCarView is not { Assembler: { } assembler } car || scene.assemblingUI is not { } screen) return Task.CompletedTask;
        Object.GetOrAdd<CarAssemblingTimer>().Begin(assembler);
        scene.help?.Init(world, world.player!);
        scene.hints?.Init(assembler, world.player!.state);
        screen.Init(world, world.carsDb.meta[car.carId].viewName, assembler.Container);
        scene.tutor?.benno.Get<AssistantAI>()!.Init(Stage.Scenes.FindFirst<AssistantHome>());
        if (scene.tutor is not { } tutor) return Task.CompletedTask;
        // A tutor that is wanted but finds no dialogue on the canvas is neither activated nor told
        // to await the end.
        if (!AssemblingTutorManager.IsWanted(world.Data.gpd, car.carId)) tutor.AwaitEnd(assembler, screen);
        else if (scene.parentCanvas!.Object.GetInTree<CareerDialogueUI>(includeInactive: true) is { } talk) tutor.Activate(assembler, screen, talk);
        return Task.CompletedTask;
    }
}
