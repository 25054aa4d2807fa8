namespace Kestrum;

/// <summary>Energy comes back with the hours, whether he plays or not, and goes while he drives about.</summary>
public sealed class EnergyRestoreManager : Component, IEveryFrame
{
    const float CheckPeriodSeconds = 3;

    float timerDeplete, timerRestore = CheckPeriodSeconds;
    GameWorld? world;

    Economy Prices => world!.economy;

    public void Init(GameWorld world) => this.world = world;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (world == null) return;
        float real = Stage.Clock.RealFrameSeconds;
        if ((timerRestore -= real) <= 0)
        {
            timerRestore = CheckPeriodSeconds;
            RestoreEnergy(world.Data.gpd);
        }
        // Races and orders have been paid for.
        if (WorldState.GameMode == EGameMode.FreeDrive && !world.Data.bonusData.HasInfiniteEnergy) DepleteEnergy(world.Data.gpd, real);
    }

    void RestoreEnergy(GlobalPlayerData player)
    {
        DateTime now = Stage.Clock.LocalTime;
        double since = (now - player.lastTimeEnergyAdded.GetDateTime()).TotalSeconds;
        double points = Math.Floor(since / Prices.energyPointRestoreTimeSec);
        // After a journey west the last point would lie hours ahead.
        if (points is >= 0 and < 1) return;
        player.lastTimeEnergyAdded = DateTimeData.FromNow();
        if (points > 0 && player.playerEnergyPoints < GameConfig.MaxEnergyPoints)
            player.UpdateEnergy((int)Math.Min(player.playerEnergyPoints + points, GameConfig.MaxEnergyPoints));
    }

    void DepleteEnergy(GlobalPlayerData player, float seconds)
    {
        if (player.playerEnergyPoints <= 0 || (timerDeplete += seconds) < Prices.energyDepletionSecondsPerPoint) return;
        timerDeplete = 0;
        player.AddEnergy(-1);
    }
}
