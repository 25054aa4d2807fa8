/*
 * Spawns the car named in the player's data, makes it the world's main car and prepares its
 * assembler. If there is none, or the token is cancelled meanwhile, world.mainCarView is not set
 * here and the steps that ask for a car do without.
 */
namespace Kestrum;

/// <summary>The player's car, as far as he has built it.</summary>
public sealed class CarStep : SceneStep
{
    public override async Task Run(GameWorld world, CancellationToken token)
    {
        ECarID carId = world.Data.gpd.carId;
        if (await world.carSpawner!.SpawnCar(carId, limitParts: false) is not { Assembler: { } assembler } car || token.IsCancellationRequested) return;
        world.mainCarView = car;
        assembler.FetchLocalData();
        await assembler.InitForAssembling(token, updateStateProgress: true, hideDetached: false);
        if (carId == GameConfig.ID_Tutor_Car_Assemble) assembler.WholeCar.SetInstalledAndAssembledExcept(world.carPartList.Car10PartsToSetUnistalled);
    }
}
