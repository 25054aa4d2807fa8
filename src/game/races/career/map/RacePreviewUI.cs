namespace Kestrum;

/// <summary>All that one wants to know before a race: the way, what it pays, how it went before, what pays extra and who else comes.</summary>
public sealed class RacePreviewUI : Component
{
    [Authored] MinimapUI mapUI = null!;
    [Authored] Label raceName = null!, amountTxt = null!, bestTime = null!;

    /// <summary>Against the clock: that wants more than the others do.</summary>
    [Authored] Label goal = null!;
    [Authored] SceneObject isNight = null!;
    [Authored] Image medalIcon = null!;
    [Authored] List<ChallengeLineUI> lines = [];
    [Authored] List<Image> rivals = [];
    [Authored] Sprite toDo = null!, done = null!;
    [Authored] Color colorDefault, colorCompleted;

    public void Show(RaceMeta race, RaceData saved, RaceLooks looks)
    {
        mapUI.SetDataForScene(race.scene);
        mapUI.SetPath(race.splineData);
        raceName.Text = RLM.Translate(race.racePathSceneName);
        isNight.Active = race.isNight;
        goal.Object.Active = race.raceType == ERaceType.TimeRace;
        if (goal.Object.Active) goal.Text = RLM.TranslateInsert("race_time_goal", UIUtils.GetLimitAsStr((int)RivalsForm.LimitOf(saved, race)));
        amountTxt.Text = $"+{((int)RaceRewards.MoneyFor(race, saved.completedCount)).ToString("N0", RLM.Culture)}";

        bool hasArrived = saved.bestTimeInSec > 0;
        string time = UIUtils.GetTimeAsStr(saved.bestTimeInSec);
        bestTime.Text = !hasArrived ? RLM.Translate("race_never") : saved.bestPlace > 3 ? $"{saved.bestPlace}/{race.rivals.Count + 1} · {time}" : time;
        medalIcon.Object.Active = hasArrived && saved.bestPlace <= 3;
        if (medalIcon.Object.Active) (medalIcon.Sprite, medalIcon.Color) = looks.MedalOf(saved);

        saved.CorrectChallengeSaves(race.challenges.Count);
        for (int i = 0; i < lines.Count; i++)
        {
            lines[i].Object.Active = i < race.challenges.Count;
            if (!lines[i].Object.Active) continue;
            IRaceChallenge challenge = race.challenges[i].GetChallenge();
            bool isDone = saved.challenges[i].isCompleted;
            lines[i].Show(challenge, isDone ? done : toDo, isDone ? colorCompleted : colorDefault);
        }
        for (int i = 0; i < rivals.Count; i++)
        {
            rivals[i].Object.Parent!.Active = i < race.rivals.Count;
            if (i < race.rivals.Count) rivals[i].Sprite = race.rivals[i].avatar;
        }
    }
}
