namespace Kestrum;

/// <summary>The end of a race: place and time, who else came when, what it paid, and how far it is to the next level.</summary>
public sealed class RaceFinishUI : RaceFinishPage
{
    const float UntilFilled = 1.4f; // seconds
    const string Placement = "double_reward_race";

    public Label placeNumber = null!, subtitle = null!, timeText = null!, winText = null!, levelText = null!, nextLevelText = null!, experienceText = null!;
    public LocalizedTextPrinter title = null!;
    public SceneObject bestMark = null!;

    /// <summary>Who has heard of the player, now that this host is beaten.</summary>
    public SceneObject nextHost = null!;
    public Image nextHostFace = null!;
    public Label nextHostName = null!;

    public List<RaceFinishRow> rows = [];
    public List<RaceFinishLine> lines = [];
    public CountingLabel sum = null!;

    /// <summary>What he had before, and what he has now, one over the other.</summary>
    public Image filled = null!, gained = null!;
    public MyButton continueButton = null!, againButton = null!, doubleRewardBtn = null!;

    RaceResult result = null!;
    TaskCompletionSource? read;

    public override Task Show(RaceDataContainer race, CancellationToken token)
    {
        result = race.result!;
        read = new TaskCompletionSource();
        token.Register(() => read.TrySetCanceled());
        Object.Active = true;
        ShowPlace(race);
        for (int i = 0; i < rows.Count; i++)
            if (i < race.participants.Count) rows[i].Show(race.participants[i], i + 1, race.participants[i] == race.playerRaceCar);
            else rows[i].Object.Active = false;
        List<IRaceChallenge> challenges = race.raceMode == RaceMode.Quest ? [] : race.challenges?.ChallengeList ?? [];
        for (int i = 0; i < lines.Count; i++)
            if (i < challenges.Count) lines[i].Show(challenges[i]);
            else lines[i].Object.Active = false;
        winText.Text = result.Money.ToString("N0", RLM.Culture);
        sum.SetNow(0);
        sum.CountTo(result.Money + result.ChallengeMoney);
        nextHost.Active = result.HasOpenedLevel;
        if (result.HasOpenedLevel) ShowNextHost(race.careerMeta!.chapters[race.careerData!.chapterIndex].levels[race.careerData.levelIndex + 1]);
        continueButton.AddMainCallback(Continue);
        againButton.Object.Active = !result.IsWon && race.levelMeta != null && CareerRaces.HasEnergy(GameWorld.Self, race.raceMeta);
        againButton.AddMainCallback(() =>
        {
            race.isDrivenAgain = true;
            Continue();
        });
        doubleRewardBtn.Object.Active = result.Money > 0;
        doubleRewardBtn.AddMainCallback(Double);
        StartRoutine(Fill());
        return read.Task;
    }

    protected override void OnDisabled() => read?.TrySetCanceled();

    void ShowPlace(RaceDataContainer race)
    {
        placeNumber.Text = result.HasArrived ? $"{result.Place}" : "–";
        title.TranslatePrintNow(result.HasArrived ? PlaceKey(result.Place) : "race_time_up");
        string track = RLM.Translate(race.raceMeta.racePathSceneName);
        subtitle.Text = race.raceMeta.raceType == ERaceType.TimeRace ? $"{track} · {UIUtils.TimeToStr((int)race.raceMeta.timedRaceDuration)}" : track;
        timeText.Text = UIUtils.GetTimeAsStr(result.Time);
        bestMark.Active = result.IsBestTime;
    }

    void ShowNextHost(LevelMeta level) => (nextHostFace.Sprite, nextHostName.Text) = (level.characterIcon, $"{level.hostName} · {RLM.Translate(level.locationName)}");

    static string PlaceKey(int place) => place switch { 1 => "1st place", 2 => "2nd place", 3 => "3rd place", _ => "race_last_place" };

    IEnumerator<Wait> Fill()
    {
        int level = result.LevelBefore;
        levelText.Text = RLM.TranslateInsert("player_level", $"{level + 1}");
        nextLevelText.Text = RLM.TranslateInsert("player_level", $"{level + 2}");
        experienceText.Text = $"+{result.Experience:0}";
        float from = Share(result.ExperienceBefore, level), to = Share(result.ExperienceBefore + result.Experience, level);
        (filled.Fill, gained.Fill) = (from, from);
        for (float elapsed = 0; elapsed < UntilFilled; elapsed += Stage.Clock.FrameSeconds)
        {
            yield return Wait.Frame;
            float share = MathF.Min(elapsed / UntilFilled, 1);
            gained.Fill = float.Lerp(from, to, 1 - (1 - share) * (1 - share));
        }
        gained.Fill = to;
        if (result.LevelAfter > level) SoundManager.Inst?.Play(SoundManager.Inst.Clips?.levelUp, loop: false);
    }

    static float Share(float experience, int level) => Math.Clamp(experience / CareerDb.XPPerLevel - level, 0, 1);

    /// <summary>Whatever came with the race once more; it was paid when he arrived.</summary>
    void Double() => Sponsors.Ask(Placement, this, () =>
    {
        if (!doubleRewardBtn.Object.Active) return;
        doubleRewardBtn.Object.Active = false;
        GameWorld.Self.purse.Earn(result.Money);
        winText.Text = (2 * result.Money).ToString("N0", RLM.Culture);
        sum.CountTo(2 * result.Money + result.ChallengeMoney);
    });

    void Continue()
    {
        continueButton.RemoveMainCallback(Continue);
        read?.TrySetResult();
    }
}
