namespace Kestrum;

[Cheats("Car", "drive-gear-lever")]
static class CockpitCheats
{
    /// <summary>P, R, N, D and M, as in the settings.</summary>
    [Owned] public static bool GearLever { get => GameWorld.Self.Data.gpd.useGearbox; set => GameWorld.Self.Data.gpd.SetGearboxState(value); }
}
