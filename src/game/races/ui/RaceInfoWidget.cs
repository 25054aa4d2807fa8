namespace Kestrum;

/// <summary>Lap, clock and how far it still is.</summary>
public sealed class RaceInfoWidget : Component, IEveryFrame
{
    public SceneObject laps = null!;
    public Label lapText = null!;

    /// <summary>The time that went by, or what is left of it where one races against the clock.</summary>
    public RaceClock clock = null!;
    public Image fillImage = null!;
    public Rect knob = null!;
    public float knobPath = 680;

    int shownLap = -1;
    RaceDataContainer? race;

    public void EveryFrame(float seconds)
    {
        if (GameWorld.Self?.race is not { raceView: not null } now) return;
        if (race != now)
        {
            (race, shownLap) = (now, -1);
            laps.Active = now.raceMeta.raceType == ERaceType.LapRace;
        }
        RacerData own = now.playerRaceCar.RaceData;
        int lap = Math.Min(own.Lap + 1, now.tracker.TotalLapsCount);
        if (lap != shownLap) lapText.Text = $"{lap}/{now.tracker.TotalLapsCount}";
        shownLap = lap;
        clock.Show(now.raceMeta.raceType == ERaceType.TimeRace ? now.tracker.GetTimeLeft() : now.tracker.GetTimeElapsed());
        float done = own.ignoreFirstLap ? 0 : Math.Clamp((own.Lap + own.Projection.percent) / now.tracker.TotalLapsCount, 0, 1);
        fillImage.Fill = done;
        knob.Place = knob.Place with { X = done * knobPath };
    }
}
