/*
 * Describes one long aim and measures it against the player's statistics. GlobalChallenges
 * compares GetCurrentValue with GetTargetValue and records the aim as reached once the first is no
 * smaller. Nothing is stored here.
 */
namespace Kestrum;

/// <summary>Where a goal stands in the list.</summary>
public enum EChallengeCategory { Workshop, Road, Style }

/// <summary>A long aim of the player.</summary>
[Authored]
public sealed class GlobalChallengeConfig
{
    public EChallengeCategory category;

    /// <summary>1 to 5, to be shown.</summary>
    public int difficultyLevel = 1;
    /// <summary>
    /// Chooses the statistic to read and also what minCount means.
    /// </summary>
    public CountChallengeType type;

    /// <summary>How many it takes; of a level, which one, counted from 0.</summary>
    public int minCount = 1;
    public Sprite icon = null!;
    public Reward reward = new();

    /// <summary>
    /// For CompleteLevel minCount is an index and not an amount, so the target is 1. With minCount
    /// 4 the level of index 4 is asked for, and progress reads 0 or 1 of 1.
    /// </summary>
    public int GetTargetValue() => type == CountChallengeType.CompleteLevel ? 1 : minCount;

    /// <summary>
    /// The value as it is now, which may fall again, as a streak does; GlobalChallenges keeps the
    /// record of what was reached. The tutorial car gives 0 or 1 like a level, but its target is
    /// minCount, which must therefore stay at 1.
    /// </summary>
    public int GetCurrentValue(GameWorld world)
    {
        GlobalStats stats = world.Data.statsData;
        return type switch
        {
            CountChallengeType.InstalledWheels => stats.wheelsAssembled,
            CountChallengeType.CarsPurchased => stats.carsPurchased,
            CountChallengeType.CarsAssembled => stats.carsAssembled,
            CountChallengeType.CarsPainted => stats.carsPainted,
            CountChallengeType.BodykitsPurchased => stats.bodyKitsPurchased,
            CountChallengeType.BodykitsInstalled => stats.bodyKitsInstalled,
            CountChallengeType.VinylsPurchased => stats.vinylsPurchased,
            CountChallengeType.VinylsInstalled => stats.vinylsInstalledTotal,
            CountChallengeType.RacesWon => stats.racesWon,
            CountChallengeType.FirstInARow => stats.racesWonInARow,
            CountChallengeType.AtlEastSecondInARow => stats.atLeastSecondInARow,
            CountChallengeType.AtlEastThirdInARow => stats.atLeastThirdInARow,
            CountChallengeType.ScrewsInstalled => stats.screwsInstalled,
            CountChallengeType.DoorsInstalled => stats.doorsInstalled,
            CountChallengeType.WinRacesWithoutNitro => stats.racesWonWithoutNitro,
            CountChallengeType.BasketballPoints => stats.basketballPoints,
            CountChallengeType.CompleteLevel => world.IsLevelWon(minCount) ? 1 : 0,
            CountChallengeType.AssembleTutorCar => CarsDataService.GetCarData(world, GameConfig.ID_Tutor_Car_Assemble)!.isAssembled ? 1 : 0,
            _ => 0,
        };
    }
}
