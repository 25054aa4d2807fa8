namespace Kestrum;

/// <summary>How a sign in the world turns to the player.</summary>
public enum CameraFacing
{
    /// <summary>Upright, towards the camera.</summary>
    Upright,
    /// <summary>As the camera looks, tilt included.</summary>
    Parallel,
}

/// <summary>Turns its object to the camera.</summary>
public sealed class ToCameraRotator : Component, ILateFrame
{
    [MainField] public CameraFacing facing;

    void ILateFrame.LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        Vector3 way = facing == CameraFacing.Parallel ? camera.Transform.Forward : (Transform.Position - camera.Transform.Position).XZPlane();
        if (way != Vector3.Zero) Transform.Rotation = way.LookRotation();
    }
}
