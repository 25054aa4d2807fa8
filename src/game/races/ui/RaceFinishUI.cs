namespace Kestrum;

/// <summary>The end of a race: place and time, who else came when, what it paid, and how far it is to the next level.</summary>
public sealed class RaceFinishUI : RaceFinishPage
{
    const float UntilFilled = 1.4f, BetweenLooks = 0.25f, Jumps = 0.8f, UntilPrize = 0.5f, UntilKeys = 0.4f, BetweenWishes = 0.75f; // seconds
    const string Placement = "double_reward_race";

    [Handed] readonly GameWorld world = null!;

    public Label placeNumber = null!, subtitle = null!, timeText = null!, winText = null!, levelText = null!, nextLevelText = null!, experienceText = null!;
    public LocalizedTextPrinter title = null!;
    public SceneObject bestMark = null!;

    /// <summary>Lap by lap, where there was more than one.</summary>
    public SceneObject laps = null!;
    public Image lapSign = null!;
    public Sprite gearSign = null!;
    public Label lapTimes = null!;

    /// <summary>What cost him the win, where one steers.</summary>
    public SceneObject lost = null!;
    public Label lostText = null!;

    public Image medal = null!;
    public RaceLooks looks = null!;

    /// <summary>What comes next: another race, or who has heard of the player, now that this host is beaten.</summary>
    public SceneObject next = null!;
    public Image nextSign = null!;
    public LocalizedTextPrinter nextKind = null!;
    public Label nextName = null!;

    /// <summary>What came off his car, where it is now, and who takes the dents out.</summary>
    public SceneObject harm = null!;
    public Label harmText = null!;

    public List<RaceFinishRow> rows = [];
    public List<RaceFinishLine> lines = [];
    public CountingLabel sum = null!;

    /// <summary>All that speaks of money and levels. Who races as a favor gets his thanks elsewhere.</summary>
    public List<SceneObject> pay = [];

    /// <summary>For a new level.</summary>
    public RaceMoment moment = null!;

    /// <summary>What he had before, and what he has now, one over the other.</summary>
    public Image filled = null!, gained = null!;
    public MyButton continueButton = null!;

    /// <summary>Speaks up when he has seen his own.</summary>
    public SponsorLine doubleRewardBtn = null!;
    public RaceAgainButton againButton = null!, nextButton = null!;

    /// <summary>Home, while another race is the first thing to do.</summary>
    public MyButton leaveButton = null!;
    public LocalizedTextPrinter nextText = null!, leaveText = null!;

    /// <summary>For who has lost and wants to do something else first: all other races may still be closed to him.</summary>
    public MyButton garageButton = null!;

    public MyButton WayHome => leaveButton.Object.Active ? leaveButton : continueButton;

    RaceResult result = null!;
    TaskCompletionSource? read;
    double takesKeysFrom;

    public override Task Show(RaceDataContainer race, CancellationToken token)
    {
        result = race.result!;
        read = new TaskCompletionSource();
        takesKeysFrom = Stage.Clock.RealSeconds + UntilKeys;
        token.Register(() => read.TrySetCanceled());
        Object.Active = true;
        ShowPlace(race);
        StartRoutine(FollowOthers(race));
        List<IRaceChallenge> challenges = race.raceMode == RaceMode.Quest ? [] : race.challenges?.ChallengeList ?? [];
        for (int i = 0; i < lines.Count; i++)
            if (i < challenges.Count) lines[i].Wait(challenges[i]);
            else lines[i].Object.Active = false;
        foreach (SceneObject line in pay) line.Active = race.raceMode != RaceMode.Quest;
        harmText.Text = TellHarm(isInYard: race.raceMode == RaceMode.Quest);
        harm.Active = harmText.Text != "";
        bool hasShifted = race.playerRaceCar.dragRaceCarController != null;
        lapTimes.Text = hasShifted ? $"{TellGears(race)}{(result.IsWon ? "" : $"\n{TellLoss(race.playerRaceCar.dragRaceCarController!)}")}" : string.Join("   ", result.LapTimes.Select(UIUtils.GetTimeAsStr));
        if (hasShifted) lapSign.Sprite = gearSign;
        lostText.Text = result is { IsWon: false, HasArrived: true } && !hasShifted ? LostTime.Tell(race, HelpfulPart.Find(world, race.carView!.carId)) : "";
        if (result is { IsWon: false, HasArrived: true } && race.raceMeta.raceType == ERaceType.TimeRace) lostText.Text = $"{RLM.Translate("race_time_not_first")} {lostText.Text}".TrimEnd();
        lost.Active = lostText.Text != "";
        laps.Active = lapTimes.Text != "";
        winText.Text = result.Money.ToString("N0", RLM.Culture);
        sum.SetNow(0);
        RaceMeta? following = FindNext(race);
        next.Active = result.HasOpenedLevel || following != null;
        if (result.HasOpenedLevel) ShowNextHost(race.careerMeta!.chapters[race.careerData!.chapterIndex].levels[race.careerData.levelIndex + 1]);
        else if (following != null) ShowNextRace(following);
        else if (!result.IsWon && race is { raceMode: RaceMode.Default, careerData: { } career } && !career.GetCurrentRaceData().IsCompleted) ShowLocked(race, career);
        bool triesAgain = !result.IsWon;
        nextButton.Object.Active = leaveButton.Object.Active = triesAgain || following != null;
        if (triesAgain) nextButton.Show(world, race);
        else if (following != null) nextButton.Show(world, following);
        nextText.TranslatePrintNow(triesAgain ? "race_again" : "race_next");
        leaveText.TranslatePrintNow(race.raceMode != RaceMode.Default ? "continue" : world.metByTheRoad != null ? "key_back_to_road" : "race_title");
        continueButton.Object.Active = !nextButton.Object.Active;
        // Who has won for somebody in town has kept his word.
        againButton.Object.Active = result.IsWon && race.raceMode == RaceMode.Default;
        againButton.Show(world, race);
        garageButton.Object.Active = triesAgain && race.raceMode == RaceMode.Default;
        continueButton.AddMainCallback(Continue);
        leaveButton.AddMainCallback(Continue);
        againButton.AddMainCallback(() => GoOn(EAfterRace.Again));
        garageButton.AddMainCallback(() => GoOn(EAfterRace.Garage));
        nextButton.AddMainCallback(() => GoOn(triesAgain ? EAfterRace.Again : EAfterRace.Next));

        void GoOn(EAfterRace to)
        {
            if (!IsOpenToKeys) return;
            race.then = to;
            Continue();
        }

        doubleRewardBtn.Off();
        doubleRewardBtn.AddMainCallback(Double);
        StartRoutine(Praise(challenges));
        return read.Task;
    }

    /// <summary>What a drag race was won or lost by: his own gears, and those of the best of the others. An early one counts more than a late one.</summary>
    static string TellGears(RaceDataContainer race)
    {
        IRaceCar? other = race.participants.Find(racer => racer != race.playerRaceCar);
        return RLM.TranslateInsert("race_in_green", string.Join(" · ", new[] { race.playerRaceCar, other }.OfType<IRaceCar>().Select(Of)));

        static string Of(IRaceCar racer) => racer.dragRaceCarController is { } gears ? $"{racer.racerName} {gears.Gears.Count(static isInTime => isInTime)}/{gears.Gears.Count}" : "";
    }

    static string TellLoss(DragRaceCarController own) =>
        RLM.Translate(own.Gears.Count == 0 || own.Gears.Contains(false) ? "race_lost_by_gears" : own.HasStartedWell ? "race_lost_by_car" : "race_lost_by_start");

    /// <summary>In the yard the car stays as it is until it comes home.</summary>
    string TellHarm(bool isInYard)
    {
        string lost = result.LostParts.Count == 0 ? "" : RLM.TranslateInsert(isInYard ? "race_parts_lost_here" : "race_parts_lost", MissingParts.Name(result.LostParts, most: 4));
        string dents = result.IsDented && !isInYard ? RLM.Translate("race_dents") : "";
        return $"{lost} {dents}".Trim();
    }

    protected override void OnDisabled() => read?.TrySetCanceled();

    void ShowPlace(RaceDataContainer race)
    {
        placeNumber.Object.Active = result.HasArrived;
        placeNumber.Text = $"{result.Place}";
        title.TranslatePrintNow(result.Verdict);
        string track = RLM.Translate(race.raceMeta.racePathSceneName);
        subtitle.Text = race.raceMeta.raceType == ERaceType.TimeRace ? $"{track} · {UIUtils.GetLimitAsStr((int)(race.tracker.RaceMaxTime + race.tracker.Grace))}" : track;
        timeText.Text = result.HasArrived ? UIUtils.GetTimeAsStr(result.Time) : "–";
        medal.Object.Active = result is { HasArrived: true, Place: <= 3 };
        if (medal.Object.Active) (medal.Sprite, medal.Color) = looks.MedalOf(result.Place);
        bestMark.Active = false;
    }

    /// <summary>After a win. A new host wants to be heard first.</summary>
    RaceMeta? FindNext(RaceDataContainer race)
    {
        if (!result.IsWon || result.HasOpenedLevel || race.careerData is not { } career || career.FindNext() is not { } found) return null;
        return career.chapters[career.chapterIndex].levels[found.Level].isAttended ? race.careerMeta!.chapters[career.chapterIndex].levels[found.Level].raceMetas[found.Race] : null;
    }

    void ShowNextHost(LevelMeta level)
    {
        (nextSign.Sprite, nextName.Text) = (level.characterIcon, $"{RLM.Translate(level.hostName)} · {RLM.Translate(level.locationName)}");
        nextKind.TranslatePrintNow("race_level_open");
    }

    void ShowNextRace(RaceMeta race)
    {
        (nextSign.Sprite, nextName.Text) = (looks.Icons[race.raceType], RLM.Translate(race.racePathSceneName));
        nextKind.TranslatePrintNow(looks.NameOf(race.raceType));
    }

    /// <summary>Whoever came in second and finds that nothing new is open reads why.</summary>
    void ShowLocked(RaceDataContainer race, CareerData career)
    {
        List<RaceMeta> races = race.levelMeta!.raceMetas;
        List<LevelMeta> levels = race.careerMeta!.chapters[career.chapterIndex].levels;
        bool isLast = career.raceIndex + 1 >= races.Count;
        next.Active = !isLast || career.levelIndex + 1 < levels.Count;
        if (!next.Active) return;
        if (isLast) ShowNextHost(levels[career.levelIndex + 1]);
        else ShowNextRace(races[career.raceIndex + 1]);
        nextKind.TranslatePrintNow("race_opens_by_win");
    }

    /// <summary>Who came after him arrives one by one.</summary>
    IEnumerator<Wait> FollowOthers(RaceDataContainer race)
    {
        while (true)
        {
            for (int i = 0; i < rows.Count; i++)
                if (i < race.participants.Count) rows[i].Show(race.participants[i], i + 1, race.participants[i] == race.playerRaceCar);
                else rows[i].Object.Active = false;
            if (race.participants.All(racer => racer.RaceData.IsFinished || racer == race.playerRaceCar)) yield break;
            yield return Wait.Seconds(BetweenLooks);
        }
    }

    /// <summary>One thing after the other: the place, the prize, each wish, and what it all leads to.</summary>
    IEnumerator<Wait> Praise(List<IRaceChallenge> challenges)
    {
        placeNumber.Transform.PunchScale(new Vector3(0.2f), Jumps);
        medal.Transform.PunchScale(new Vector3(0.5f), Jumps);
        filled.Fill = gained.Fill = Share(result.ExperienceBefore, result.LevelBefore);
        ShowLevel(result.LevelBefore);
        if (result.IsBestTime) yield return Wait.For(TellBest());
        yield return Wait.Seconds(UntilPrize);
        double earned = result.Money;
        sum.CountTo(earned);
        for (int i = 0; i < lines.Count && i < challenges.Count; i++)
        {
            yield return Wait.Seconds(BetweenWishes);
            lines[i].Show(challenges[i]);
            bool isDone = challenges[i].IsCompleted();
            SoundManager.Inst?.Play(isDone ? world.audioClipsDb.mini_win_2 : SoundManager.Inst.Clips?.btnSlide1, loop: false);
            if (isDone) sum.CountTo(earned += challenges[i].GetReward().money);
        }
        if (result.Money > 0) doubleRewardBtn.Show($"+{result.Money.ToString("N0", RLM.Culture)}");
        sum.CountTo(result.Money + result.ChallengeMoney);
        yield return Wait.Seconds(BetweenWishes);
        yield return Wait.For(Fill());
    }

    IEnumerator<Wait> TellBest()
    {
        yield return Wait.Seconds(UntilPrize);
        bestMark.Active = true;
        foreach (Transform jumping in (Transform[])[timeText.Transform, bestMark.Transform]) jumping.PunchScale(new Vector3(0.35f), Jumps);
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.levelUp, loop: false);
    }

    /// <summary>To the end of this level, and on from the beginning of the next when he has reached that.</summary>
    IEnumerator<Wait> Fill()
    {
        experienceText.Text = $"+{result.Experience:0}";
        float before = result.ExperienceBefore, after = before + result.Experience;
        yield return Wait.For(Fill(result.LevelBefore, before, after));
        if (result.LevelAfter == result.LevelBefore) yield break;
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
        moment.Show(RLM.TranslateInsert("player_level", $"{result.LevelAfter + 1}"), LevelNews.Tell(world), float.PositiveInfinity);
        levelText.Color = gained.Color;
        foreach (Label text in (Label[])[levelText, nextLevelText]) text.Transform.PunchScale(new Vector3(0.25f), Jumps);
        yield return Wait.For(Fill(result.LevelAfter, before, after));
    }

    IEnumerator<Wait> Fill(int level, float before, float after)
    {
        ShowLevel(level);
        float from = Share(before, level), to = Share(after, level);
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

    void ShowLevel(int level)
    {
        levelText.Text = RLM.TranslateInsert(level > result.LevelBefore ? "race_new_level" : "player_level", $"{level + 1}");
        nextLevelText.Text = RLM.TranslateInsert("player_level", $"{level + 2}");
    }

    static float Share(float experience, int level) => Math.Clamp(experience / GameConfig.ExpToGainLevel - level, 0, 1);

    void Double() => result.OnceMore?.Ask(Placement, () =>
    {
        if (!this.IsAlive()) return;
        doubleRewardBtn.ShowGiven();
        sum.CountTo(2 * result.Money + result.ChallengeMoney);
    });

    /// <summary>Whoever pressed a key to see how it went has not read yet what the same key does here.</summary>
    bool IsOpenToKeys => Stage.Clock.RealSeconds >= takesKeysFrom;

    /// <summary>The back key does it too.</summary>
    public void Continue()
    {
        if (!IsOpenToKeys) return;
        continueButton.RemoveMainCallback(Continue);
        read?.TrySetResult();
    }
}
