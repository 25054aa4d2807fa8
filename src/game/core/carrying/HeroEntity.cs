namespace Kestrum;

/// <summary>The player and everybody else who walks.</summary>
public class HeroEntity : Entity
{
    /// <summary>How near to the car one must stand to get in, and to the garage doors to work them.</summary>
    public const float DistanceToCar = 3.5f;
    public const float MaxDistanceToNpc = 3.5f;

    internal static readonly Collider[] OverlapsBuffer = new Collider[16];

    [Handed] internal readonly GameWorld world = null!;

    /// <summary>The room that others leave around him.</summary>
    public float agentRadius = 0.5f;
    public readonly PlayerState state = new();

    /// <summary>Points where he looks.</summary>
    public virtual Transform Gaze => Transform;
}
