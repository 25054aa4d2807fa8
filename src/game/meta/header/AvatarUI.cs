/*
 * Shows the player's picture and name as they are at the moment of the call; after a change to
 * either, InitAvatar has to run again.
 */
namespace Kestrum;

/// <summary>The player's face and name.</summary>
public sealed class AvatarUI : Component
{
    [Authored] Image image = null!;
    [Authored] Label nameText = null!;

    public void InitAvatar(GameWorld world)
    {
        GlobalPlayerData player = world.Data.gpd;
        image.Sprite = world.avatarsDb.LoadSprite(player.avatarIndex);
        nameText.Text = string.IsNullOrWhiteSpace(player.playerName) ? RLM.Translate("no_name") : Label.Plain(player.playerName);
    }
}
