namespace Kestrum;

/// <summary>Whoever else is about.</summary>
public interface IWithPeople : IHanded<IWithPeople>
{
    static IWithPeople IHanded<IWithPeople>.ToHand => GameWorld.GetOrMake();

    List<NpcController> npcs { get; }
    PlayerController? player { get; }
}

public sealed partial class GameWorld : IWithPeople
{
    /// <summary>Of the loaded scenes.</summary>
    public List<NpcController> npcs { get; } = new(16);

    /// <summary>Whom the player talks to.</summary>
    public NpcController? interactWithNpc;
}
