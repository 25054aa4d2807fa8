namespace Kestrum;

public sealed partial class GameWorld
{
    public CouponsAllConfigs coupons { get => field ??= Read<CouponsAllConfigs>("config/coupons"); set; }
    public Economy economy { get => field ??= Read<Economy>("config/economy"); set; }
}
