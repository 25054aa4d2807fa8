namespace Kestrum;

public sealed partial class GameWorld
{
    public EnergyRestoreManager energyRestore = null!;
}
