namespace Kestrum;

/// <summary>The player's level, and how far it is to the next.</summary>
public sealed class LevelUI : Component
{
    const string LevelKey = "player_level";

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

    protected override void OnEnabled() => RLM.OnUpdateAllTexts += ShowLevel;
    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= ShowLevel;

    void ShowLevel(int language)
    {
        if (shownLevel > 0) lvlText.Text = RLM.TranslateInsert(LevelKey, shownLevel.ToString());
    }
}
