namespace Kestrum;

/// <summary>Where the player moved a part that may stand freely, seen from its socket.</summary>
[Authored]
public sealed class CustomPositionPartData
{
    public SVector3 position;

    /// <summary>In degrees.</summary>
    public SVector3 rotation;
    public float scale;
    public uint flags;

    public bool HasBeenSet { get => flags != 0; set => flags = value ? 1u : 0; }

    public static CustomPositionPartData GetDefault() => new() { scale = 1 };

    public void SetDefault() => (position, rotation, scale, flags) = (default, default, 1, 0);
}
