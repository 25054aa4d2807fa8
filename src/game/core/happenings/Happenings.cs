namespace Kestrum;

/// <summary>
/// What the player did, told by whoever did it for him. Here it is counted for his goals, and here everybody listens who
/// waits for something: quests, goals, people with an opinion. Teller and listener need not know each other.
/// </summary>
public sealed class Happenings(WorldData data) : IHanded<Happenings>
{
    static Happenings IHanded<Happenings>.ToHand => GameWorld.GetOrMake().happenings;

    /// <summary>Who belongs to a scene stops listening when that ends.</summary>
    public event Action<Happening>? Heard;

    /// <summary>What is of interest only to who reads later how the game is played.</summary>
    public event Action<string, Dictionary<string, object>?>? Noted;

    public void Note(string what, Dictionary<string, object>? details = null) => Noted?.Invoke(what, details);

    public void Tell(What what, string subject = "", string second = "", int amount = 1)
    {
        Count(what, amount);
        Heard?.Invoke(new Happening(what, subject, second, amount));
    }

    void Count(What what, int amount)
    {
        GlobalStats stats = data.statsData;
        switch (what)
        {
            case What.WheelFinished: stats.wheelsAssembled += amount; break;
            case What.DoorFinished: stats.doorsInstalled += amount; break;
            case What.BoltTightened: stats.screwsInstalled += amount; break;
            case What.CarFinished: stats.carsAssembled += amount; break;
            case What.CarBought: stats.carsPurchased += amount; break;
            case What.LiftUsed: stats.carLiftUsed += amount; break;
            case What.CarPainted: stats.carsPainted += amount; break;
            case What.VinylBought: stats.vinylsPurchased += amount; break;
            case What.VinylPlaced: stats.vinylsInstalledTotal += amount; break;
            case What.KitBought: stats.bodyKitsPurchased += amount; break;
            case What.KitFitted: stats.bodyKitsInstalled += amount; break;
            case What.OrderDone or What.QuestDone: stats.jobsDone++; break;
            case What.BasketScored: stats.basketballPoints += amount; break;
        }
    }
}
