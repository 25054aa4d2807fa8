namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Only where people have something to ask for.</summary>
    public QuestSystem? questSystem;
}
