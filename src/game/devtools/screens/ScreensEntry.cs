/*
 * Prepares a world with an invented player, then gives the header that world and fills the
 * language list. The data and the camera are put into the world before the header is handed it,
 * and the loading panel fades only when everything is set.
 */
namespace Kestrum;

/// <summary>Shows every piece that screens are made of, with a player who is made up and never saved.</summary>
public sealed class ScreensEntry : EntryPoint
{
    [Authored] CommonUI header = null!;
    [Authored] Transform car = null!;
    [Authored] MenuCameraController orbit = null!;
    [Authored] DropDown language = null!;

    public override void Init(GameWorld world)
    {
        ELanguage[] offered = [.. LocalizationsDB.LanguagesOf(Stage.Content)];
        world.Data.gpd = new GlobalPlayerData { playerName = "Mira", avatarIndex = 1, moneyAmount = 48250, playerEnergyPoints = 7, playerLevel = 5, playerExp = 5620 };
        world.menuCamController = orbit;
        orbit.target = car;
        header.InitBasicPlayerInfo(world);
        header.AllowNameChange(true);

        language.Options = [.. offered.Select(one => LocalizationsDB.NameOf(Stage.Current.Content, one))];
        // Names and languages share one order, so an index found in one serves the other.
        language.SetQuietly(Array.IndexOf(offered, RLM.Language));
        language.Changed.Add(chosen => RLM.ChangeLanguageAndNotify((int)offered[chosen]));
        world.sceneService.HasArrived();
        LoadingPanel.Instance?.FadeOut(null);
    }
}
