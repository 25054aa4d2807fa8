namespace Kestrum;

/// <summary>A strobe light, as saved.</summary>
public sealed class StrobeData
{
    public EStrobeType type;

    /// <summary>Given when it is bought.</summary>
    public string? UID;
    public bool isInstalled;

    /// <summary>It has not been on a car yet.</summary>
    public bool isNew;
    public readonly StrobeSettings settings = new();
    public readonly CustomRaycastPosition positionData = new();
}
