namespace Kestrum;

/// <summary>Behind a car that drives straight on. With each new gear it falls back a little and catches up again.</summary>
public sealed class DragRaceCamera : Component, ILateFrame
{
    const float Rise = 0.05f; // of the time that it takes to come back

    public Vector3 followOffset = new(0, 2.5f, -8), lookOffset = new(0, -0.5f, 4);

    float most = 1, seconds, elapsed = float.MaxValue;

    public override int FrameOrder => 5_100;

    public void AddOffsetMultiplier(float offsetMultiplier, float duration) => (most, seconds, elapsed) = (offsetMultiplier, duration, 0);

    // Its first picture may be taken before it follows.
    protected override void OnEnabled() => LateFrame(0);

    public void LateFrame(float frame)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        elapsed += frame;
        Transform visible = car.VisibleRoot.Transform;
        Vector3 place = visible.PointToWorld(followOffset * Stretch());
        Transform.SetPose(place, Angles.LookAlong(visible.PointToWorld(lookOffset) - place));
    }

    float Stretch()
    {
        if (elapsed >= seconds) return 1;
        float up = seconds * Rise;
        return elapsed < up ? float.Lerp(1, most, elapsed / up) : float.Lerp(most, 1, (elapsed - up) / (seconds - up));
    }
}
