namespace Kestrum;

/// <summary>The player's level, and how far it is to the next.</summary>
public sealed class LevelUI : Component
{
    const string LevelKey = "player_level";
    const float UntilSeen = 0.8f, UntilFilled = 1.2f, Jumps = 0.8f, SecondsToRead = 6;

    [Authored] Image fillImage = null!;
    [Authored] Label lvlText = null!;
    [Authored] Label explanation = null!;

    int shownLevel;

    public void SetLevelAndProgress(GlobalPlayerData playerData)
    {
        fillImage.Fill = playerData.playerExp % GameConfig.ExpToGainLevel / GameConfig.ExpToGainLevel;
        explanation.Object.Active = playerData.playerExp == 0;
        shownLevel = playerData.playerLevel + 1; // saves count from 0
        ShowLevel(RLM.LanguageIndex);
    }

    /// <summary>For who has come home before he heard of it, or got it on the way. Whoever goes on at once hears it the next time.</summary>
    public void TellNews(GameWorld world)
    {
        if (LevelNews.AreThere(world)) StartRoutine(Celebrate(world));
    }

    protected override void OnEnabled() => RLM.OnUpdateAllTexts += ShowLevel;
    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= ShowLevel;

    void ShowLevel(int language)
    {
        if (shownLevel > 0) lvlText.Text = RLM.TranslateInsert(LevelKey, shownLevel.ToString());
    }

    IEnumerator<Wait> Celebrate(GameWorld world)
    {
        float share = fillImage.Fill;
        fillImage.Fill = 0;
        yield return Wait.RealSeconds(UntilSeen);
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.levelUp, loop: false);
        lvlText.Transform.PunchScale(new Vector3(0.5f), Jumps);
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{lvlText.Text}. {LevelNews.Tell(world)}", SecondsToRead, 1));
        yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, UntilFilled, passed => fillImage.Fill = share * passed, isRealTime: true));
    }
}
