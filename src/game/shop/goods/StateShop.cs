namespace Kestrum;

/// <summary>The player is in the shop.</summary>
public sealed class StateShop(GameWorld world, GameStateMachine sm, ShopUI screen) : ShopState<ShopUI>(world, sm, screen)
{
    public override Task Enter(CancellationToken token)
    {
        screen.PurchaseCallback = TryPurchase;
        return base.Enter(token);
    }

    void TryPurchase(ShopContent good)
    {
        if (WorldState.UIInputBlocked) return;
        world.shopService.TryPurchase(good.id, result => OnPurchaseMade(good, result));
        screen.Refresh();
    }

    /// <summary>After a sponsor's card he may be elsewhere by now.</summary>
    void OnPurchaseMade(ShopContent good, EPurchaseResult result)
    {
        if (result == EPurchaseResult.Success) world.sceneService.SaveGame();
        if (screen.IsAlive() && screen.Object.ActiveInTree) screen.ShowResult(good, result);
    }
}
