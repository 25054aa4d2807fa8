/*
 * Converts to and from Vector2 implicitly; each conversion copies both numbers, so later changes
 * to one leave the other alone.
 */
namespace Kestrum;

/// <summary>A vector as saves write it.</summary>
[Authored]
public struct SVector2(float x, float y)
{
    public float x = x, y = y;

    public static SVector2 zero => default;

    public static implicit operator SVector2(Vector2 vector) => new(vector.X, vector.Y);
    public static implicit operator Vector2(SVector2 saved) => new(saved.x, saved.y);
}
