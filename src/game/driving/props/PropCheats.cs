/*
 * Commands for trying out the props without waiting for their time or place. Most look up one
 * component in the current stage through Find, which fails with a message if there is none, and
 * then call it or set its state. Date works on the stage's clock instead, and ForgetPresent on the
 * saved data.
 */
using System.Globalization;

namespace Kestrum;

/// <summary>For who does not want to wait for the train, or for the winter.</summary>
[Cheats("Places", "map-pin")]
sealed class PropCheats(GameWorld world)
{
    static Stage Stage => Stage.Current;

    /// <summary>As the calendar writes it: 2026-12-24.</summary>
    [Icon("calendar"), Happens]
    public string Date(string day = "2026-12-24")
    {
        if (!DateTime.TryParse(day, CultureInfo.InvariantCulture, out DateTime date)) throw new DemoFailure($"'{day}' is no date such as 2026-12-24");
        TimeSpan ahead = date.Date - DateTime.Today;
        // The clock keeps running, moved by whole days: a day three days ahead shows the present
        // time of day, three days on. The distance is counted from the real today, so a second
        // call replaces the first and does not add to it.
        Stage.Clock.ReadLocalTime = () => DateTime.Now + ahead;
        Stage.Scenes.FindFirst<Winter>(includeInactive: true)?.LookAtCalendar();
        return Stage.Clock.ReadLocalTime().ToString("D", RLM.Culture);
    }

    /// <summary>Snowmen, whatever the date.</summary>
    [Icon("calendar")]
    public bool Snow { get => Find<Winter>().things.Active; set => Find<Winter>().things.Active = value; }

    /// <summary>All but so many.</summary>
    [Icon("target")]
    public void KnockDownSnowmen(int left = 1)
    {
        SnowmanCounter counter = Find<SnowmanCounter>();
        List<StreetLight> all = [];
        counter.snowmen.GetInTree(all);
        // The count is read again before each one, and Break passes over those already down. With
        // 10 in all, 3 down and 1 to be left, six more fall, provided countKilled goes up with
        // each.
        for (int i = all.Count - 1; i >= 0 && counter.countTotal - counter.countKilled > left; i--) all[i].Break(Vector3.UnitY);
    }

    /// <summary>The present can be had again.</summary>
    [Icon("gift")] public void ForgetPresent() => world.Data.gpd.didTakePresent2025 = false;

    [Icon("clock"), Happens] public void Train(float seconds = 8) => Find<TrainAnim>().ComeSoon(seconds);
    [Icon("play"), Happens] public void Plane() => Find<AirplaneAnim>().StartAnimLoop();
    [Icon("star")] public void Basket() => Find<Basketball>().AddPoint();

    /// <summary>
    /// Inactive ones are found too, so a thing that is switched off can still be started or shown.
    /// </summary>
    static T Find<T>() where T : Component => Stage.Scenes.FindFirst<T>(includeInactive: true) ?? throw new DemoFailure($"there is no {typeof(T).Name} here");
}
