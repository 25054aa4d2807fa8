namespace Kestrum;

public sealed partial class GameWorld
{
    public AvatarsDB avatarsDb = null!;
    public EnergyRestoreManager energyRestore = null!;
}
