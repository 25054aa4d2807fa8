using System.Text;

namespace Kestrum;

/// <summary>What the player has done in his life, for the goals.</summary>
[Authored, SavedAs("Kestrum.CoreData.GlobalStats")]
public sealed class GlobalStats
{
    public int wheelsAssembled, doorsInstalled, screwsInstalled;
    public int racesWon, racesLost, nitroUsed;
    public int carsPurchased, carsAssembled, carsPainted;
    public int vinylsPurchased, vinylsInstalledTotal, bodyKitsPurchased, bodyKitsInstalled;
    public int carLiftUsed, nitroKitsInstalledOnCars, adsWatched;

    /// <summary>Orders and errands; how many of them and of races there were when the light was last chosen, how often it became evening, and how many of them this day has seen.</summary>
    public int jobsDone, jobsBeforeEvening, evenings, jobsToday;

    /// <summary>In which light he last saw the town.</summary>
    public string light = "day";

    /// <summary>These three are streaks; the last two count only races that were not won.</summary>
    public int racesWonInARow, atLeastSecondInARow, atLeastThirdInARow;
    public int racesWonWithoutNitro, maxCarRating, basketballPoints;

    /// <summary>Counts a finished race; place 1 is the winner's.</summary>
    public void SwitchPlayerPlaceInRace(int playerPlaceIndex)
    {
        if (playerPlaceIndex == 1)
        {
            racesWon++;
            racesWonInARow++;
            return;
        }
        racesLost++;
        racesWonInARow = 0;
        atLeastSecondInARow = playerPlaceIndex <= 2 ? atLeastSecondInARow + 1 : 0;
        atLeastThirdInARow = playerPlaceIndex <= 3 ? atLeastThirdInARow + 1 : 0;
    }

    public void Reset() => CopyFrom(new GlobalStats());

    public string AsString()
    {
        var text = new StringBuilder("Global Stats: \n");
        void Add(string name, int count) => text.Append(name).Append(' ').Append(count).Append('\n');
        Add(nameof(wheelsAssembled), wheelsAssembled);
        Add(nameof(doorsInstalled), doorsInstalled);
        Add(nameof(screwsInstalled), screwsInstalled);
        Add(nameof(racesWon), racesWon);
        Add(nameof(racesLost), racesLost);
        Add(nameof(nitroUsed), nitroUsed);
        Add(nameof(carsPurchased), carsPurchased);
        Add(nameof(carsAssembled), carsAssembled);
        Add(nameof(carsPainted), carsPainted);
        Add(nameof(vinylsPurchased), vinylsPurchased);
        Add(nameof(vinylsInstalledTotal), vinylsInstalledTotal);
        Add(nameof(bodyKitsPurchased), bodyKitsPurchased);
        Add(nameof(bodyKitsInstalled), bodyKitsInstalled);
        Add(nameof(adsWatched), adsWatched);
        Add(nameof(racesWonInARow), racesWonInARow);
        Add(nameof(atLeastSecondInARow), atLeastSecondInARow);
        Add(nameof(atLeastThirdInARow), atLeastThirdInARow);
        Add(nameof(maxCarRating), maxCarRating);
        Add(nameof(racesWonWithoutNitro), racesWonWithoutNitro);
        Add(nameof(nitroKitsInstalledOnCars), nitroKitsInstalledOnCars);
        return text.ToString();
    }

    void CopyFrom(GlobalStats other)
    {
        foreach (var counter in typeof(GlobalStats).GetFields()) counter.SetValue(this, counter.GetValue(other));
    }
}
