using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// A place to see from, on anything that moves. The one switched on last takes over the camera with a
/// <see cref="CameraBrain"/>, which glides there; switched off, it gives way to the one before.
/// </summary>
public sealed class VirtualCamera : CameraLens
{
    /// <summary>Greater ones go first, whenever they were switched on.</summary>
    public int Priority;

    /// <summary>How long the camera takes to get here, and at most on the way back; 0 cuts.</summary>
    public float BlendSeconds = 0.5f;

    /// <summary>How far aside of the straight way the camera is half way here, to go round what stands between; on the way back too.</summary>
    [NotAuthored] public Vector3 Bow;

    protected override void OnEnabled() => Stage.Drawing.VirtualCameras.Add(this);
    protected override void OnDisabled() => Stage.Drawing.VirtualCameras.Remove(this);
}
