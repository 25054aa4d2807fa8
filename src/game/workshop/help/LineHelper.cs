/*
 * Draws a curved line from a point before the player's eyes to a target. Show picks the target or,
 * with null, switches the line off; LateFrame then rebuilds the curve each frame from the points
 * that OnCreated laid out.
 */
namespace Kestrum;

/// <summary>A line through the air, from the player's hands to where he should bring what he holds.</summary>
[Needs<LineView>]
public sealed class LineHelper : Component, ILateFrame
{
    const int PointsCount = 24;
    const float Near = 0.2f, Far = 5, LeastLift = 0.1f, MoreLift = 0.8f, BendsAt = 0.62f;

    [Handed] readonly IWithPlayer world = null!;

    static readonly Vector3 fromEyes = new(0, -0.4f, 0.9f);

    Transform? _targetTransform;
    LineView? line;

    LineView Line => line ??= Object.Get<LineView>()!;

    /// <summary>After the player has moved.</summary>
    public override int FrameOrder => 200;

    /// <summary>Nothing hides it.</summary>
    public void Show(Transform? target)
    {
        if (target == _targetTransform) return;
        _targetTransform = target;
        // LateFrame returns early without a target, so the line has to be switched off here.
        Line.Enabled = target != null;
    }

    public void LateFrame(float seconds)
    {
        if (_targetTransform is not { } target || world.player is not { } player) return;
        Line.Enabled = !Stage.Drawing.IsFilm;
        Vector3 start = player.rotatable.PointToWorld(fromEyes), way = target.Position - start;
        // The lift grows with distance: at 2.6 it is 0.1 + 0.8 * 0.5 = 0.5, and from 5 on it stays
        // 0.9.
        Vector3 bend = way * BendsAt + Vector3.UnitY * (LeastLift + MoreLift * Math.Clamp((way.Length() - Near) / (Far - Near), 0, 1));
        Transform.SetPose(start, Quaternion.Identity);
        // Points are offsets from start, where the object was just put; dividing by 23 makes the
        // last one land on the target.
        for (int i = 0; i < PointsCount; i++) Line.Points[i] = Bezier.GetPosition(Vector3.Zero, bend, way, i / (PointsCount - 1f));
    }

    protected override void OnCreated()
    {
        Line.Points.Clear();
        // LateFrame writes by index, so all the points must exist beforehand.
        for (int i = 0; i < PointsCount; i++) Line.Points.Add(default);
        Line.Enabled = false;
    }
}
