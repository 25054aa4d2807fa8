namespace Kestrum;

/// <summary>
/// Where everybody finds everybody: services, configuration, and the objects of the loaded scenes. Each subsystem adds
/// its own fields in a file of its own. Other references to objects of a past scene stay until it is cleared, so test them
/// with IsAlive.
/// </summary>
public sealed partial class GameWorld : IHanded<GameWorld>
{
    static readonly Lock making = new();

    GameWorld() => (purse, happenings) = (new Purse(Data), new Happenings(Data));

    public static GameWorld Self { get; private set; } = null!;

    public WorldState State { get; } = new();

    static GameWorld IHanded<GameWorld>.ToHand => GetOrMake();

    public static GameWorld GetOrMake()
    {
        if (Self != null) return Self;
        // Content is read on several threads, and whatever is made of it may be the first to ask.
        lock (making)
        {
            if (Self != null) return Self;
            var world = new GameWorld();
            world.State.SetSingleton();
            world.Data.SetSingleton();
            return Self = world;
        }
    }

    public static void ClearDeadComponents<T>(ref List<T> components) where T : Component =>
        components.RemoveAll(static component => !component.IsAlive());
}
