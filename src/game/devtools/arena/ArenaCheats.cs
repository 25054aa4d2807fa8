namespace Kestrum;

[Cheats("Places", "drive-speed")]
static class ArenaCheats
{
    static CarsDriveArenaTest? Arena => Stage.Current.Scenes.FindFirst<CarsDriveArenaTest>();

    /// <summary>Takes the driver there if need be, and is done when the car can be driven.</summary>
    public static async Task DriveCar(ECarID car)
    {
        if (Arena == null) await SceneCheats.DriveArena();
        Arena!.ChooseCar(car);
        await Arena.Arrival;
    }
}
