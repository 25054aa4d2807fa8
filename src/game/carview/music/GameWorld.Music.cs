/*
 * Hands out the game world through a narrow interface, so that its receivers see only the tune
 * database.
 */
namespace Kestrum;

/// <summary>All tunes and what plays them.</summary>
public interface IWithTunes : IHanded<IWithTunes>
{
    static IWithTunes IHanded<IWithTunes>.ToHand => GameWorld.GetOrMake();

    CarMusicDB musicDb { get; }
}

public sealed partial class GameWorld : IWithTunes
{
    public CarMusicDB musicDb { get; set; } = null!;
}
