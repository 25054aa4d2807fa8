namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Of the loaded scenes.</summary>
    public readonly List<NpcController> npcs = new(16);

    /// <summary>Whom the player talks to.</summary>
    public NpcController? interactWithNpc;
}
