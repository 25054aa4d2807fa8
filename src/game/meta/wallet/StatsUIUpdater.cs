namespace Kestrum;

/// <summary>Keeps what the player owns on the screen true to his record.</summary>
public sealed class StatsUIUpdater : Component, IEveryFrame
{
    const float SecondsToRead = 6;

    [Authored] MoneyUI? money;
    [Authored] EnergyUI? energy;

    GlobalPlayerData? gpd;
    Purse purse = null!;
    MoneyChange? told;
    int moneyVal, energyVal;

    public void Init(GameWorld world)
    {
        (gpd, purse, told) = (world.Data.gpd, world.purse, world.purse.TakeTold());
        SetMoney();
        SetEnergy();
    }

    /// <summary>What he spent on another page he has seen go there.</summary>
    protected override void OnEnabled()
    {
        if (gpd == null || (int)gpd.moneyAmount is var now && now >= moneyVal) return;
        money?.SetNow(moneyVal = now);
        told = purse.Latest;
    }

    public void SetMoney() => money?.SetAmount(moneyVal = (int)gpd!.moneyAmount);

    public void SetEnergy()
    {
        energyVal = gpd!.playerEnergyPoints;
        energy?.SetAmount(energyVal, Math.Max(energyVal, GameConfig.MaxEnergyPoints));
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (gpd == null) return;
        if (energyVal != gpd.playerEnergyPoints) SetEnergy();
        if (!gpd.tutorialData.knowsEnergy && energy is { Object.ActiveInTree: true } && WorldState.GameMode == EGameMode.Menu && PlayerMessages.Self is { } messages)
        {
            // He sees it for the first time, since he has little left. On the way nobody can do anything about it.
            gpd.tutorialData.knowsEnergy = true;
            messages.PrintLocalized(new PrintMsgArgs("shop_energy_about", SecondsToRead, 1));
        }
        if ((int)gpd.moneyAmount != moneyVal) SetMoney();
        if (ReferenceEquals(told, purse.Latest)) return; // the same sum for the same thing is news again
        told = purse.Latest;
        money?.Tell(told!);
    }
}
