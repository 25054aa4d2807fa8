namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Of the workshop.</summary>
    public PartMovementMenu? partMovementMenu;
}
