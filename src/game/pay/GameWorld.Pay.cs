/*
 * Reads the coupon and price configs when first asked for and keeps them from then on; IWithPrices
 * shows its holder the prices alone.
 */
namespace Kestrum;

/// <summary>What things cost.</summary>
public interface IWithPrices : IHanded<IWithPrices>
{
    static IWithPrices IHanded<IWithPrices>.ToHand => GameWorld.GetOrMake();

    Economy economy { get; }
}

public sealed partial class GameWorld : IWithPrices
{
    public CouponsAllConfigs coupons { get => field ??= Read<CouponsAllConfigs>("config/coupons"); set; }
    public Economy economy { get => field ??= Read<Economy>("config/economy"); set; }
}
