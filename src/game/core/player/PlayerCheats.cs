namespace Kestrum;

[Cheats("Player", "account"), Owned]
sealed class PlayerCheats(GameWorld world)
{
    GlobalPlayerData Player => world.Data.gpd;
    PlayerBonuses Bonuses => world.Data.bonusData;
    static Clock Clock => Stage.Current.Clock;

    public bool FreeCars { get => Bonuses.AllCarsFree; set => Bonuses.allCarsFree = value ? 1 : 0; }
    public bool FreeVinyls { get => Bonuses.AllVinylsFree; set => Bonuses.allVinylsFree = value ? 1 : 0; }
    public bool FreeKits { get => Bonuses.AllKitsFree; set => Bonuses.allKitsFree = value ? 1 : 0; }
    public bool NoSponsors { get => Bonuses.allAdsDisabled; set => Bonuses.allAdsDisabled = value; }

    /// <summary>Nothing of it is shown any more, and the garage opens at once.</summary>
    [Icon("help")]
    public void SkipTutorials()
    {
        Player.tutorialData.SetAllPassed(true);
        Player.firstLaunchHappened = Player.didUseTutorHint = true;
    }

    /// <summary>The player's clock goes ahead until the game is closed: gifts, energy and sponsors follow it.</summary>
    [Icon("calendar"), Happens] public string Days(int count = 1) => GoAhead(TimeSpan.FromDays(count));
    [Icon("clock"), Happens] public string Minutes(int count = 30) => GoAhead(TimeSpan.FromMinutes(count));

    static string GoAhead(TimeSpan time)
    {
        Func<DateTime> before = Clock.ReadLocalTime;
        Clock.ReadLocalTime = () => before() + time;
        return $"{Clock.LocalTime:ddd d MMM, HH:mm} until the game is closed";
    }
}
