/*
 * Converts to and from Vector3 implicitly, which lets SRectTransformData store a Vector3 scale
 * directly; each conversion copies all three numbers.
 */
namespace Kestrum;

/// <summary>A vector as saves write it.</summary>
[Authored]
public struct SVector3(float x, float y, float z)
{
    public float x = x, y = y, z = z;

    public static SVector3 zero => default;

    public static implicit operator SVector3(Vector3 vector) => new(vector.X, vector.Y, vector.Z);
    public static implicit operator Vector3(SVector3 saved) => new(saved.x, saved.y, saved.z);
}
