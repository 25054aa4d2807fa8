namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>The player's account. It asks nobody anything until he does.</summary>
    public CloudSaveSystem cloudSaveSystem => accounts ??= CloudSaveSystem.Open(this);

    internal CloudSaveSystem? accounts;

    /// <summary>Whoever ends the game on his first evening has never been where accounts are.</summary>
    public void SaveOnlineBeforeLeaving() => accounts?.SaveBeforeLeaving();
}
