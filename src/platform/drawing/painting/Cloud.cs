using System.Numerics;

namespace Kestrum.Platform;

/// <summary>What a <see cref="TexturePainter"/> sprays at a place in the world, however a thing is unwrapped there. The radius is in metres.</summary>
public readonly record struct Cloud(Vector3 Place, float Radius)
{
    /// <summary>Up to 1: its rim breaks up into specks of that size in metres, always the same ones at a place.</summary>
    public float Grain { get; init; }
    public float GrainSize { get; init; } = 1;

    /// <summary>White where it covers, black where not; none is round. It is seen from where the cloud comes.</summary>
    public Texture? Shape { get; init; }

    /// <summary>How the shape is held: towards the right and the upper end of its picture, in the world.</summary>
    public Vector3 Right { get; init; }
    public Vector3 Up { get; init; }
}
