namespace Kestrum;

/// <summary>Carries the camera from one prepared place to another.</summary>
public sealed class CameraPointMover : Component
{
    [Authored] Transform? movable;

    static CameraPointMover? instance;

    Transform Movable => movable ?? Transform;

    protected override void OnEnabled() => instance = this;

    /// <summary>Puts the one switched on last upon a point.</summary>
    public static void SetToPoint(Transform point) => instance?.CamSetToPoint(point);
    public static void ParentToPoint(Transform point, bool center) => instance?.CamParentToPoint(point, center);

    /// <summary>It then goes where the point goes; centred, it stands exactly there.</summary>
    public void CamParentToPoint(Transform point, bool center)
    {
        if (center) Movable.SetParentAndCopy(point);
        else Movable.Object.SetParent(point.Object);
    }

    public void CamSetToPoint(Transform point) => Movable.CopyPosRot(point);
}
