/*
 * Fills the header from the player's data, lets the name be changed in a popup, and exchanges the
 * first background picture for a while. AllowNameChange decides whether the popup's buttons do
 * anything. A new name goes through ApplyChangeNickname, from the button or from the input field,
 * and the avatar is then drawn again. Most parts may be null, so a layout can do without them.
 */
namespace Kestrum;

/// <summary>The top of the garage's screens: who plays, what he owns, and the pictures behind everything.</summary>
public sealed class CommonUI : Component
{
    [Handed] readonly GameWorld world = null!;
    public SceneObject? safeArea, darkLine, ChangeNicknamePopup;
    public MyButton? settingsBtn;
    public AvatarUI? avatar;
    public StatsUIUpdater? statsUpdater;
    public UIPage? page;
    public LevelUI? level;

    /// <summary>Shown and hidden together.</summary>
    public List<SceneObject> playerInfoObjects = [];

    public MyButton? btnChangeNickname, btnChangeNicknameApply, btnChangeNicknameClose;
    public InputField? inputFieldNickname;
    public List<BackgroundImageUI> backgroundImages = [];

    Sprite? prevBackgroundSprite;

    /// <summary>
    /// Null when the list is too short, which callers take as nothing to do.
    /// </summary>
    public BackgroundImageUI? Background1 => backgroundImages.ElementAtOrDefault(0);
    public BackgroundImageUI? Background2 => backgroundImages.ElementAtOrDefault(1);

    public void InitBasicPlayerInfo(GameWorld world)
    {
        avatar?.InitAvatar(world);
        statsUpdater?.Init(world);
        level?.SetLevelAndProgress(world.Data.gpd);
        Background1?.HideNow();
    }

    public void SetPlayerInfoActive(bool active)
    {
        foreach (SceneObject info in playerInfoObjects) info.Active = active;
    }

    public void AllowNameChange(bool allow)
    {
        HideChangeNicknamePopup();
        Bind(btnChangeNickname, ShowChangeNicknamePopup);
        Bind(btnChangeNicknameApply, ApplyChangeNickname);
        Bind(btnChangeNicknameClose, HideChangeNicknamePopup);

        // Clears in both cases: a second call does not make one click answer twice, and a refusal
        // leaves the button without callbacks.
        void Bind(MyButton? button, Action callback)
        {
            button?.ClearAllCallbacks();
            if (allow) button?.AddMainCallback(callback);
        }
    }

    public void ShowChangeNicknamePopup()
    {
        ChangeNicknamePopup?.Active = true;
        inputFieldNickname?.SetQuietly(WorldData.Self.gpd.playerName ?? "");
    }

    public void HideChangeNicknamePopup() => ChangeNicknamePopup?.Active = false;

    public void ApplyChangeNickname()
    {
        HideChangeNicknamePopup();
        if (string.IsNullOrWhiteSpace(inputFieldNickname?.Text)) return; // he keeps the one he has
        WorldData.Self.gpd.playerName = inputFieldNickname.Text;
        avatar?.InitAvatar(world);
    }

    protected override void OnCreated() => inputFieldNickname?.Submitted.Add(_ => ApplyChangeNickname());

    /// <summary>Only one picture is remembered: a second one in between gets lost.</summary>
    public void CacheCurrentBackgroundAndReplace(Sprite? newBackground)
    {
        if (Background1 is not { } background) return;
        prevBackgroundSprite = background.CurrentSprite;
        background.SetSprite(newBackground);
        background.ShowFullAlpha();
    }

    /// <summary>
    /// Belongs after CacheCurrentBackgroundAndReplace: before the first such call the remembered
    /// sprite is null, and null is what would be set.
    /// </summary>
    public void SetCachedBackgroundAndHide()
    {
        Background1?.SetSprite(prevBackgroundSprite);
        Background1?.Hide();
    }
}
