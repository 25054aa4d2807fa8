namespace Kestrum;

/// <summary>A picture of a place, seen from above, and what of the world it shows.</summary>
[Authored]
public sealed class MapData
{
    /// <summary>From the middle of the picture to its borders, in meters.</summary>
    public Vector2 worldSize;

    /// <summary>What lies in the middle.</summary>
    public Vector3 worldOffset;

    /// <summary>Of the two above.</summary>
    public float worldScale = 2;
    public Sprite sprite = null!;

    /// <summary>-1 to 1 from border to border, to the right and up.</summary>
    public Vector2 Find(Vector3 place) => new(
        (place.X - worldScale * worldOffset.X) / (worldScale * worldSize.X),
        (place.Z - worldScale * worldOffset.Z) / (worldScale * worldSize.Y));
}
