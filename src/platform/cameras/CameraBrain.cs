using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Lets virtual cameras lead the camera on its object. Switched off, the camera stays where it is put.</summary>
[Needs<Camera>]
public sealed class CameraBrain : Component, ILateFrame
{
    // On the way, the camera keeps what still separates it from its goal, as the goal sees it. So both may move.
    Vector3 apart, bow;
    Quaternion turnedApart;
    float zoomedApart, blend = 1, blendSeconds;
    Camera? camera;

    public Camera OutputCamera => camera ??= Object.Get<Camera>()!;

    /// <summary>Who leads now; null when there is nobody.</summary>
    public VirtualCamera? ActiveCamera { get; private set; }
    public bool IsBlending => blend < 1;

    /// <summary>After all that virtual cameras may hang on.</summary>
    public override int FrameOrder => 9_000;

    public void LateFrame(float seconds)
    {
        VirtualCamera? leader = Leader();
        if (leader != ActiveCamera) Begin(leader);
        if (leader == null) return;

        blend = blendSeconds > 0 ? MathF.Min(blend + seconds / blendSeconds, 1) : 1;
        float left = 1 - blend * blend * (3 - 2 * blend);
        Transform goal = leader.Transform;
        Transform.SetPose(goal.Position + goal.DirectionToWorld(apart * left) + bow * (4 * left * (1 - left)), goal.Rotation * Quaternion.Slerp(Quaternion.Identity, turnedApart, left));
        OutputCamera.FieldOfView = leader.FieldOfView + zoomedApart * left;
        (OutputCamera.Near, OutputCamera.Far, OutputCamera.FarOf) = (leader.Near, leader.Far, leader.FarOf);
        (OutputCamera.OrthographicSize, OutputCamera.Focus) = (leader.OrthographicSize, leader.Focus);
    }

    protected override void OnEnabled() => ActiveCamera = null;

    VirtualCamera? Leader()
    {
        VirtualCamera? leader = null;
        foreach (VirtualCamera other in Stage.Drawing.VirtualCameras)
            if (leader == null || other.Priority >= leader.Priority)
                leader = other;
        return leader;
    }

    void Begin(VirtualCamera? leader)
    {
        // The very first one is where the picture begins.
        blend = ActiveCamera == null ? 1 : 0;
        blendSeconds = leader?.BlendSeconds ?? 0;
        // Where no way leads to, none leads back from, and nobody comes back slower than he went.
        if (ActiveCamera is { BlendSeconds: var way } && (way == 0 || !Stage.Drawing.VirtualCameras.Contains(ActiveCamera))) blendSeconds = MathF.Min(blendSeconds, way);
        bow = leader?.Bow is { } there && there != Vector3.Zero ? there : ActiveCamera?.Bow ?? Vector3.Zero;
        ActiveCamera = leader;
        if (leader == null) return;
        apart = leader.Transform.DirectionToLocal(Transform.Position - leader.Transform.Position);
        turnedApart = Quaternion.Conjugate(leader.Transform.Rotation) * Transform.Rotation;
        zoomedApart = OutputCamera.FieldOfView - leader.FieldOfView;
    }
}
