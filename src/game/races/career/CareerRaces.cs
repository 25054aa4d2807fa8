namespace Kestrum;

public enum ERaceStart { Started, TooLittleEnergy }

/// <summary>The way from a chosen race of the career to its grid.</summary>
public static class CareerRaces
{
    public static string SceneOf(RaceMeta race) => race.scene switch
    {
        ERaceSceneType.City => "race_harbor",
        ERaceSceneType.RaceTrack => "race_pan",
        _ => throw new ArgumentException($"no race of the career is held in {race.scene}"),
    };

    /// <summary>To the place of a race, in its light, without anybody to race against.</summary>
    public static void DriveAbout(GameWorld world, RaceMeta race)
    {
        world.driveForNow = race;
        world.sceneService.LoadFreeDrive(race.scene == ERaceSceneType.City ? "drive_harbor" : "drive_pan", race.light);
    }

    /// <summary>The energy is taken when the lights go out, so nobody pays for a race that never began.</summary>
    public static ERaceStart TryStart(GameWorld world, int level, int race)
    {
        CareerData career = world.ds.GetData<CareerData>()!;
        RaceMeta chosen = world.careerDb.chapters[career.chapterIndex].levels[level].raceMetas[race];
        if (!HasEnergy(world, chosen)) return ERaceStart.TooLittleEnergy;
        (career.levelIndex, career.raceIndex) = (level, race);
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Career; // also for who comes from the road
        world.metByTheRoad = null;
        world.sceneService.LoadRace(SceneOf(chosen), chosen.light);
        return ERaceStart.Started;
    }

    public static bool HasEnergy(GameWorld world, RaceMeta race) => world.Data.bonusData.HasInfiniteEnergy || world.Data.gpd.playerEnergyPoints >= race.energyCost;
}
