namespace Kestrum;

[Cheats("Places", "drive-speed")]
sealed class ArenaCheats(GameWorld world)
{
    static CarsDriveArenaTest? Arena => Stage.Current.Scenes.FindFirst<CarsDriveArenaTest>();

    /// <summary>Takes the driver there if need be, and is done when the car can be driven.</summary>
    public async Task DriveCar(ECarID car)
    {
        if (Arena == null) await new SceneCheats(world).DriveArena();
        Arena!.ChooseCar(car);
        await Arena.Arrival;
    }
}
