namespace Kestrum;

/// <summary>The records that everybody needs. They are the ones that get saved: change them in place.</summary>
public sealed class WorldData : IHanded<WorldData>
{
    static WorldData IHanded<WorldData>.ToHand => GameWorld.GetOrMake().Data;

    public GlobalPlayerData gpd = null!;
    public PlayerBonuses bonusData = null!;
    public GlobalStats statsData = null!;

    /// <summary>What new players begin with.</summary>
    public SavesTemplate savesTemplate = null!;

    public static WorldData Self { get; private set; } = null!;

    /// <summary>Who could pay a price two more times need not hear of it.</summary>
    public bool IsEnergyShortFor(int price) => !bonusData.HasInfiniteEnergy && gpd.playerEnergyPoints < 3 * price;

    /// <summary>From here on the player sees how much he has left.</summary>
    public bool IsEnergyLow => !bonusData.HasInfiniteEnergy && 2 * gpd.playerEnergyPoints <= GameConfig.MaxEnergyPoints;

    public void SetSingleton() => Self = this;
}
