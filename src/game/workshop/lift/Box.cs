namespace Kestrum;

/// <summary>A volume beside an object, turned along with it.</summary>
[Authored]
public sealed class Box
{
    public Transform? pivot;

    /// <summary>From the pivot, along the axes of the world.</summary>
    public Vector3 center;
    public Vector3 size = Vector3.One;
}
