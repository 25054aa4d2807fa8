/*
 * Gives the game world its reference to the vinyl catalogue.
 */
namespace Kestrum;

public sealed partial class GameWorld
{
    public VinylsDB vinylsDb = null!;
}
