namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>He comes into the yard at the wheel, and not on foot in his workshop. Without a heading he parks near that place.</summary>
    public (Vector3 Place, Quaternion? Heading)? comesByCar;
}
