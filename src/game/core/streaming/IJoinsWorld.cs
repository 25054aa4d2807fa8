namespace Kestrum;

/// <summary>A thing that others look for in the world. It comes and goes with its scene, and says itself where it is found.</summary>
public interface IJoinsWorld
{
    void Join(GameWorld world);
}
