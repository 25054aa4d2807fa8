namespace Kestrum;

/// <summary>Behind a car that drives straight on. With each new gear it falls back a little and catches up again; from nitro it is left behind.</summary>
[Needs<VirtualCamera>]
public sealed class DragRaceCamera : Component, ILateFrame
{
    const float Rise = 0.05f; // of the time that it takes to come back
    const float NitroWidens = 14, NitroStretches = 0.2f, NitroComes = 4; // degrees, a share, a second

    public Vector3 followOffset = new(0, 2.5f, -8), lookOffset = new(0, -0.5f, 4);

    VirtualCamera lens = null!;
    float most = 1, seconds, elapsed = float.MaxValue, usualView, rush;

    public override int FrameOrder => 5_100;

    public void AddOffsetMultiplier(float offsetMultiplier, float duration) => (most, seconds, elapsed) = (offsetMultiplier, duration, 0);

    protected override void OnCreated()
    {
        lens = Object.Get<VirtualCamera>()!;
        usualView = lens.FieldOfView;
    }

    // Its first picture may be taken before it follows.
    protected override void OnEnabled() => LateFrame(0);

    public void LateFrame(float frame)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        elapsed += frame;
        rush = Smooth.Ease(rush, car.nosInUse ? 1 : 0, NitroComes, frame);
        lens.FieldOfView = usualView + NitroWidens * rush;
        Transform visible = car.VisibleRoot.Transform;
        Vector3 place = visible.PointToWorld(followOffset * (Stretch() + NitroStretches * rush));
        Transform.SetPose(place, Angles.LookAlong(visible.PointToWorld(lookOffset) - place));
    }

    float Stretch()
    {
        if (elapsed >= seconds) return 1;
        float up = seconds * Rise;
        return elapsed < up ? float.Lerp(1, most, elapsed / up) : float.Lerp(most, 1, (elapsed - up) / (seconds - up));
    }
}
