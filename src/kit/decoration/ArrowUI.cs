namespace Kestrum;

/// <summary>An arrow that points from the player to where he should go, as the camera sees it.</summary>
public sealed class ArrowUI : CanvasComponent, IEveryFrame
{
    public Transform? player, objective;

    /// <summary>Without one, that of the window.</summary>
    public Camera? worldCamera;

    void IEveryFrame.EveryFrame(float seconds)
    {
        Camera? camera = worldCamera ?? Stage.Drawing.Camera;
        bool isPointing = player.IsAlive() && objective.IsAlive() && camera.IsAlive();
        if (Object.Get<Graphic>() is { } picture) picture.Enabled = isPointing;
        if (Object.Get<Piled>() is { } place) place.Enabled = isPointing;
        if (!isPointing) return;

        Vector3 way = (objective!.Position - player!.Position).XZPlaneNormalized(), ahead = camera!.Transform.Forward.XZPlaneNormalized();
        float angle = MathF.Atan2(Vector3.Cross(ahead, way).Y, Vector3.Dot(ahead, way)) * (180 / MathF.PI);
        Transform.LocalAngles = new Vector3(0, 0, -angle);
    }
}
