namespace Kestrum;

/// <summary>Zooms the cinematic camera in and out.</summary>
public sealed class Quorv_FOVForCinematicCamera : Component, IEveryFrame
{
    public float FOV = 30;

    /// <summary>By the second; it begins anew after its last key.</summary>
    public Curve? course;

    Quorv_CinematicCamera? rig;

    protected override void OnCreated() => rig = Object.GetUpwards<Quorv_CinematicCamera>(includeInactive: true);

    public void EveryFrame(float seconds)
    {
        if (course is { Keys: [.., var last] }) FOV = course.Evaluate((float)(Stage.Clock.Seconds % last.Time));
        if (rig != null) rig.targetFOV = FOV;
    }
}
