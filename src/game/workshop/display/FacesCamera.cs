namespace Kestrum;

/// <summary>A sign in the world that everybody can read from where he stands.</summary>
public sealed class FacesCamera : Component, ILateFrame
{
    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is { } camera) Transform.Rotation = Angles.ToRotation(new Vector3(0, camera.Transform.WorldAngles.Y, 0));
    }
}
