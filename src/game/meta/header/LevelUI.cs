namespace Kestrum;

/// <summary>The player's level, and how far it is to the next.</summary>
public sealed class LevelUI : Component
{
    const string LevelKey = "player_level", GrowsKey = "level_grows";
    const float UntilSeen = 0.8f, UntilFilled = 1.2f, Jumps = 0.8f, SecondsToRead = 6;

    [Authored] Image fillImage = null!;
    [Authored] Label lvlText = null!;
    /// <summary>What fills it; for a moment, how much has just come.</summary>
    [Authored] LocalizedTextPrinter explanation = null!;

    int shownLevel;

    public void SetLevelAndProgress(GlobalPlayerData playerData)
    {
        fillImage.Fill = playerData.playerExp % GameConfig.ExpToGainLevel / GameConfig.ExpToGainLevel;
        explanation.TranslatePrintNow(GrowsKey);
        shownLevel = playerData.playerLevel + 1; // saves count from 0
        ShowLevel(RLM.LanguageIndex);
    }

    /// <summary>For who has come home before he heard of it, or got it on the way. Whoever goes on at once hears it the next time.</summary>
    public void TellNews(GameWorld world)
    {
        bool isNewLevel = LevelNews.AreThere(world);
        float gained = LevelNews.TakeGained(world);
        if (isNewLevel || gained > 0) StartRoutine(Celebrate(world, isNewLevel, gained));
    }

    protected override void OnEnabled() => RLM.OnUpdateAllTexts += ShowLevel;
    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= ShowLevel;

    void ShowLevel(int language)
    {
        if (shownLevel > 0) lvlText.Text = RLM.TranslateInsert(LevelKey, shownLevel.ToString());
    }

    IEnumerator<Wait> Celebrate(GameWorld world, bool isNewLevel, float gained)
    {
        float share = fillImage.Fill, before = isNewLevel ? 0 : MathF.Max(share - gained / GameConfig.ExpToGainLevel, 0);
        fillImage.Fill = before;
        yield return Wait.RealSeconds(UntilSeen);
        if (isNewLevel)
        {
            SoundManager.Inst?.Play(SoundManager.Inst.Clips?.levelUp, loop: false);
            lvlText.Transform.PunchScale(new Vector3(0.5f), Jumps);
            PlayerMessages.Self?.Print(new PrintMsgArgs($"{lvlText.Text}. {LevelNews.Tell(world)}", SecondsToRead, 1));
        }
        if (gained > 0) explanation.TranslatePrintWithReplace("reward_experience", gained.ToString("N0", RLM.Culture));
        yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, UntilFilled, passed => fillImage.Fill = float.Lerp(before, share, passed), isRealTime: true));
        yield return Wait.RealSeconds(SecondsToRead);
        explanation.TranslatePrintNow(GrowsKey);
    }
}
