namespace Kestrum;

public sealed partial class GameWorld
{
    public readonly Purse purse;
    public readonly Happenings happenings;
    public CouponsAllConfigs coupons { get => field ??= Read<CouponsAllConfigs>("config/coupons"); set; }
    public EnergyRestoreManager energyRestore = null!;
    public Economy economy { get => field ??= Read<Economy>("config/economy"); set; }
}
