/*
 * Ties the workshop's helpers to the spawned car: a timer, and the help, hints and tutor where the
 * scene has them. Car, player and screen must exist already; without a car, its assembler or the
 * screen nothing is done.
 */
namespace Kestrum;

public sealed partial class AssemblingEntryPoint
{
    /// <summary>Without a car there is nothing to help with.</summary>
    Task SetUpHelp(CancellationToken token)
    {
        if (world.mainCarView is not { Assembler: { } assembler } car || asmWorld.assemblingUI is not { } screen) return Task.CompletedTask;
        Object.GetOrAdd<CarAssemblingTimer>().Begin(assembler);
        asmWorld.help?.Init(world, world.player!);
        asmWorld.hints?.Init(assembler, world.player!.state);
        screen.Init(world, world.carsDb.meta[car.carId].viewName, assembler.Container);
        // The tutor is handed the dialogue, which may still be inactive; without one it is not
        // activated.
        if (asmWorld.tutor is { } tutor && AssemblingTutorManager.IsWanted(world.Data.gpd, car.carId) && asmWorld.parentCanvas!.Object.GetInTree<CareerDialogueUI>(includeInactive: true) is { } talk)
            tutor.Activate(assembler, screen, talk);
        return Task.CompletedTask;
    }
}
