namespace Kestrum.Platform;

/// <summary>How much of the world a view shows.</summary>
public abstract class CameraLens : Component
{
    /// <summary>From the lower to the upper edge, in degrees.</summary>
    public float FieldOfView = 55;

    /// <summary>How many metres it sees upwards and downwards from the middle, without perspective; 0 with it.</summary>
    public float OrthographicSize;
    public float Near = 0.05f;
    public float Far = 600;

    /// <summary>Layers that are seen less far than the rest, such as bolts.</summary>
    public Dictionary<Layer, float> FarOf = [];

    /// <summary>How many metres ahead that is which one looks at. There, shadows are finest.</summary>
    public float Focus;
}
