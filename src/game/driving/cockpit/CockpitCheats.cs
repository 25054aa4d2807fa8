namespace Kestrum;

[Cheats("Car", "drive-gear-lever")]
sealed class CockpitCheats(GameWorld world)
{
    /// <summary>P, R, N, D and M, as in the settings.</summary>
    [Owned] public bool GearLever { get => world.Data.gpd.useGearbox; set => world.Data.gpd.SetGearboxState(value); }
}
