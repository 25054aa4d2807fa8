namespace Kestrum;

/// <summary>The player looks through the customers' jobs and takes one.</summary>
public sealed class StateOrderSelect(GameWorld world, GameStateMachine sm, RepairOrdersSelectUI screen) : StateBase(sm)
{
    /// <summary>What an order costs.</summary>
    public const int Energy = 1;

    RepairOrderData Done => world.repairOrdersData;

    public override Task Enter(CancellationToken token)
    {
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Orders;
        screen.Open(world, NextOrder());
        screen.Confirmed += StartIfOpen;
        screen.btnClose.AddMainCallback(OnReturnBtn);
        screen.details.btnStart.AddMainCallback(StartOrder);
        screen.details.btnStartForAds.AddMainCallback(StartOrderForAds);
        WorldState.UIInputBlocked = false;
        OfferReward();
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        screen.Confirmed -= StartIfOpen;
        screen.btnClose.ClearAllCallbacks();
        screen.details.btnStart.ClearAllCallbacks();
        screen.details.btnStartForAds.ClearAllCallbacks();
        screen.Close();
        return Task.CompletedTask;
    }

    /// <summary>The first that is open and not done; the last one when all are.</summary>
    int NextOrder()
    {
        int count = world.repairOrdersCfg.GetTotalOrdersCount();
        for (int i = 0; i < count; i++)
            if (!Done.IsOrderCompleted(i))
                return i;
        return count - 1;
    }

    void StartIfOpen(int index)
    {
        if (!Done.IsOrderUnlocked(index)) return;
        if (world.Data.gpd.playerEnergyPoints >= Energy) StartOrder();
        else StartOrderForAds();
    }

    void StartOrder()
    {
        if (WorldState.UIInputBlocked) return;
        world.Data.gpd.AddEnergy(-Energy);
        StartOrderAt(screen.ChosenIndex, Energy);
    }

    void StartOrderForAds()
    {
        int index = screen.ChosenIndex;
        // He may have gone elsewhere while he read the card.
        if (!WorldState.UIInputBlocked) Sponsors.Ask("repair_order_energy", screen, () => { if (screen.Object.ActiveInTree) StartOrderAt(index, 0); });
    }

    void StartOrderAt(int index, int energy)
    {
        if (WorldState.UIInputBlocked || !Done.IsOrderUnlocked(index)) return;
        WorldState.UIInputBlocked = true;
        Done.Begin(index, energy);
        world.sceneService.LoadRepairOrder(skipLoading: false);
    }

    void OnReturnBtn()
    {
        if (WorldState.UIInputBlocked) return;
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }

    void OfferReward()
    {
        int waiting = Done.NextUnclaimedReward();
        if (world.repairOrdersCfg.GetOrderByAbsoluteIndex(waiting)?.trackReward is not { } reward) return;
        screen.rewardPopup.Show(reward, () =>
        {
            Done.claimedRewardOrderIndices.Add(waiting);
            reward.Give(world);
            world.sceneService.SaveGame();
            screen.Refresh();
            screen.StartRoutine(OfferNextReward());
        });
    }

    IEnumerator<Wait> OfferNextReward()
    {
        while (screen.rewardPopup.IsOpen) yield return Wait.Frame;
        OfferReward();
    }
}
