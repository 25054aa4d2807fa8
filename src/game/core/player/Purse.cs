namespace Kestrum;

/// <summary>The player's money. It changes nowhere else, so that nothing is sold on credit.</summary>
public sealed class Purse(WorldData data) : IHanded<Purse>
{
    static Purse IHanded<Purse>.ToHand => GameWorld.GetOrMake().purse;

    public float Money => data.gpd.moneyAmount;

    public void Earn(float money) => data.gpd.moneyAmount += money;

    /// <summary>False, and nothing is taken, when the money does not reach.</summary>
    public bool TryPay(float price)
    {
        if (Money < price) return false;
        data.gpd.moneyAmount -= price;
        return true;
    }
}
