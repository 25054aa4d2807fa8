namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>The player's account. It asks nobody anything until he does.</summary>
    public CloudSaveSystem cloudSaveSystem => field ??= CloudSaveSystem.Open(this);
}
