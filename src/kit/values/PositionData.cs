namespace Kestrum;

/// <summary>Where something stood in the world. Never saved.</summary>
public struct PositionData
{
    public Vector3 position;
    public Quaternion rotation;

    public static PositionData GetFromTransform(Transform transform) => new() { position = transform.Position, rotation = transform.Rotation };
}
