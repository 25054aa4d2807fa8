namespace Kestrum;

/// <summary>Lap, clock and how far it still is.</summary>
public sealed class RaceInfoWidget : Component, IEveryFrame
{
    [Handed] readonly IWithRace world = null!;
    [Handed] readonly IWithSounds sound = null!;
    public SceneObject laps = null!;
    public Label lapText = null!;

    /// <summary>The time that went by, or what is left of it where one races against the clock.</summary>
    public RaceClock clock = null!;
    public Image fillImage = null!;
    public Rect knob = null!;
    public float knobPath = 680;

    /// <summary>Hangs where one reads the sign over the start, until he is through below it. In rounds their number says the same.</summary>
    public SceneObject progress = null!;

    /// <summary>Tells each new lap.</summary>
    public RaceMoment moment = null!;

    const float Pulses = 1; // seconds

    int shownLap = -1;
    float lapBegan;
    RaceDataContainer? race;

    public void EveryFrame(float seconds)
    {
        if (world.race is not { raceView: not null } now) return;
        if (race != now)
        {
            (race, shownLap) = (now, -1);
            laps.Active = now.raceMeta.raceType == ERaceType.LapRace;
            moment.Object.Active = false;
            lapBegan = 0;
        }
        RacerData own = now.playerRaceCar.RaceData;
        int lap = Math.Min(own.Lap + 1, now.tracker.TotalLapsCount);
        if (lap != shownLap) ShowLap(lap, now.tracker.TotalLapsCount, own.LastLapTime);
        clock.Show(now.raceMeta.raceType == ERaceType.TimeRace ? now.tracker.GetTimeLeft() : now.tracker.GetTimeElapsed());
        float done = own.ignoreFirstLap ? 0 : Math.Clamp((own.Lap + own.Projection.percent) / now.tracker.TotalLapsCount, 0, 1);
        bool isWanted = done > 0 && !laps.Active;
        if (progress.Active != isWanted) progress.Active = isWanted;
        fillImage.Fill = done;
        knob.Place = knob.Place with { X = done * knobPath };
    }

    void ShowLap(int lap, int all, float began)
    {
        bool isNew = shownLap > 0 && lap > shownLap;
        shownLap = lap;
        lapText.Text = $"{lap}/{all}";
        if (!isNew) return;
        lapText.Transform.PunchScale(new Vector3(0.4f), Pulses);
        string time = UIUtils.GetTimeAsStr(began - lapBegan);
        lapBegan = began;
        moment.Show(lap == all ? RLM.Translate("race_last_lap") : $"{lap}/{all}", RLM.TranslateInsert("race_lap_time", time));
        AudioClipsDB? clips = SoundManager.Inst?.Clips;
        sound.music?.isFinale = lap == all;
        SoundManager.Inst?.Play(lap == all ? clips?.lastLap : clips?.raceLight, loop: false);
    }
}
