namespace Kestrum;

/// <summary>
/// Where everybody finds everybody: services, configuration, and the objects of the loaded scenes. Each subsystem adds
/// its own fields in a file of its own. References to objects of a past scene stay until it is cleared, so test them
/// with IsAlive.
/// </summary>
public sealed partial class GameWorld
{
    GameWorld() => (purse, happenings) = (new Purse(Data), new Happenings(Data));

    public static GameWorld Self { get; private set; } = null!;

    public WorldState State { get; } = new();

    public static GameWorld GetOrMake()
    {
        if (Self != null) return Self;
        Self = new GameWorld();
        Self.State.SetSingleton();
        Self.Data.SetSingleton();
        return Self;
    }

    public static void ClearDeadComponents<T>(ref List<T> components) where T : Component =>
        components.RemoveAll(static component => !component.IsAlive());
}
