namespace Kestrum;

/// <summary>What the shop opens with.</summary>
public enum EShopPage { None, Money, Energy, Hints, Help, Packs, Parts }

/// <summary>Ways that are open from many screens.</summary>
public static class HeroUtils
{
    public const string Shop = "StateShop";

    /// <summary>What the player wants to see there.</summary>
    public static EShopPage ShopPage { get; private set; }

    /// <summary>False when there is no shop in this scene.</summary>
    public static bool EnterShopState(GameStateMachine? machine, EShopPage page)
    {
        if (machine?.HasState(Shop) != true) return false;
        ShopPage = page;
        machine.EnterOnNewLayer(Shop, exitPreviousLayer: true, delay: 0);
        return true;
    }
}
