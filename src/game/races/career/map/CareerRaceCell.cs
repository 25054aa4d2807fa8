namespace Kestrum;

/// <summary>One of a host's races: what kind it is, and how it went.</summary>
[Needs<MyButton>, Needs<CanvasGroup>]
public sealed class CareerRaceCell : Component
{
    const float Faint = 0.6f;

    [Authored] Image image = null!, medal = null!;

    /// <summary>Around the medal, or the lock.</summary>
    [Authored] SceneObject sign = null!;
    [Authored] LocalizedTextPrinter localizedTextPrinter = null!;
    [Authored] Label count = null!;
    [Authored] Sprite lockIcon = null!;
    [Authored] Color lockColor;

    [NotAuthored] public int raceInd { get; set; }
    public MyButton btn => Object.Get<MyButton>()!;

    public void Show(RaceMeta race, RaceData saved, bool canSelect, RaceLooks looks)
    {
        image.Sprite = looks.Icons[race.raceType];
        localizedTextPrinter.TranslatePrintNow(looks.NameOf(race.raceType));
        bool hasMedal = canSelect && saved.bestPlace is >= 1 and <= 3 || saved.IsCompleted;
        sign.Active = hasMedal || !canSelect;
        (medal.Sprite, medal.Color) = hasMedal ? looks.MedalOf(saved) : (lockIcon, lockColor);
        count.Text = race.raceType switch
        {
            ERaceType.LapRace => RLM.TranslateInsert("race_laps", race.lapsCount.ToString(RLM.Culture)),
            ERaceType.TimeRace => UIUtils.GetLimitAsStr((int)RivalsForm.LimitOf(saved, race)),
            _ => "",
        };
        Object.Get<CanvasGroup>()!.Alpha = canSelect ? 1 : Faint;
    }
}
