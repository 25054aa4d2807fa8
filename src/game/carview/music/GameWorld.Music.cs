namespace Kestrum;

public sealed partial class GameWorld
{
    public CarMusicDB musicDb = null!;
}
