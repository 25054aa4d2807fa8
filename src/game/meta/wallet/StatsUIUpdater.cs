namespace Kestrum;

/// <summary>Keeps what the player owns on the screen true to his record.</summary>
public sealed class StatsUIUpdater : Component, IEveryFrame
{
    [Authored] MoneyUI? money;
    [Authored] EnergyUI? energy;

    GlobalPlayerData? gpd;
    int moneyVal, energyVal;

    public void Init(GameWorld world)
    {
        gpd = world.Data.gpd;
        SetMoney();
        SetEnergy();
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
        int now = (int)gpd.moneyAmount, before = moneyVal;
        if (now == before) return;
        moneyVal = now;
        if (now < before) money?.SubtractMoney(now, before - now);
        else money?.SetAmount(now);
    }
}
