namespace Kestrum;

/// <summary>Where a camera is at a moment, in the space of its flight.</summary>
[Authored]
public sealed class CameraKey
{
    public float seconds;
    public Vector3 position, lookAt;
    public float fieldOfView = 45;

    /// <summary>Cuts to here instead of gliding.</summary>
    public bool cuts;

    /// <summary>In the space of the place where the host of the race waits.</summary>
    public bool byHost;
}

[Authored]
public sealed class CameraFlight
{
    public List<CameraKey> keys = [];

    /// <summary>By name, the second at which each is told.</summary>
    public Dictionary<string, float> events = [];
}
