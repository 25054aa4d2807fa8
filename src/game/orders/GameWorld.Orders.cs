namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Who brings which car, and what is to be done to it.</summary>
    public RepairOrdersConfig repairOrdersCfg = null!;

    /// <summary>What the player has done of it.</summary>
    public RepairOrderData repairOrdersData => ds.GetData<RepairOrderData>()!;
}
