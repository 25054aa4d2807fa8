namespace Kestrum;

/// <summary>A strobe light, as saved.</summary>
public sealed class StrobeData
{
    public EStrobeType type;

    /// <summary>Given when it is bought.</summary>
    public string? UID;
    public bool isInstalled;
    public readonly StrobeSettings settings = new();
    public readonly CustomRaycastPosition positionData = new();
}
