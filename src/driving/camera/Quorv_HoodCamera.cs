namespace Kestrum;

/// <summary>Where the eyes of the driver or of a passenger are.</summary>
public sealed class Quorv_HoodCamera : Component
{
    public Quorv_CarController? car;

    /// <summary>A head on a spring has to hang on its car, or it stays where it was made.</summary>
    public void CheckJoint()
    {
        if (Object.Get<FreeJoint>() is not { Other: null } spring) return;
        if (car != null)
        {
            spring.Other = car.RB;
            return;
        }
        SceneObject root = Object;
        while (root.Parent != null) root = root.Parent;
        Stage.Log.Error($"Hood camera of the {root.Name} has configurable joint with no connected body! Disabling rigid and joint of the camera.");
        spring.Destroy();
        Object.Get<Body>()?.Destroy();
    }

    public void FixShakeDelayed() => StartRoutine(CameraShake.Fix(Object));
}
