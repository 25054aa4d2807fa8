namespace Kestrum;

/// <summary>The jobs that people have.</summary>
public interface IWithQuests : IHanded<IWithQuests>
{
    static IWithQuests IHanded<IWithQuests>.ToHand => GameWorld.GetOrMake();

    QuestSystem? questSystem { get; }
}

public sealed partial class GameWorld : IWithQuests
{
    /// <summary>Only where people have something to ask for.</summary>
    public QuestSystem? questSystem { get => errands as QuestSystem; set => errands = value; }
}
