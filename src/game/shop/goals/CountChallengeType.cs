/*
 * Names the counters that GlobalChallengeConfig.GetCurrentValue can read; a kind without a case
 * there counts as 0.
 */
namespace Kestrum;

/// <summary>What is counted for a goal.</summary>
public enum CountChallengeType
{
    InstalledWheels, CarsPurchased, CarsAssembled, CarsPainted, BodykitsPurchased, BodykitsInstalled, VinylsPurchased, VinylsInstalled,
    RacesWon, FirstInARow, AtlEastSecondInARow, AtlEastThirdInARow, ScrewsInstalled, DoorsInstalled, CompleteLevel, WinRacesWithoutNitro,
    AssembleTutorCar, BasketballPoints,
}
