namespace Kestrum;

/// <summary>Lies on the surface that it polishes, and comes back to the hands when there is none.</summary>
public sealed class Polisher : PaintInstrument
{
    const float SecondsBetweenLooks = 0.1f, SameSpot = 0.0063f;

    /// <summary>In radians: its handle points to the lower right, where his arm comes from.</summary>
    const float Aslant = 0.6f;

    [Handed] readonly IWithPlayer world = null!;

    public Particles? cleaningParticles;

    /// <summary>What turns, and how fast in degrees a second.</summary>
    public Transform pad = null!;
    public float padSpeed = 1900;

    /// <summary>How fast it follows: the share of the way a second.</summary>
    public float polishMoveSpeed = 14, polishRotateSpeed = 14;

    Vector3 polisherTargetPos, lastNormal;
    Quaternion polisherTargetRot = Quaternion.Identity;
    float sinceLook, padAngle;
    bool isOnSurface;

    public override SurfaceWork Work => SurfaceWork.Polish;
    protected override float Reach => PaintSurface.ArmLength;

    public override void UpdateInstrumentState(bool state)
    {
        if (state == active) return;
        base.UpdateInstrumentState(state);
        if (!state) ComeBack();
    }

    protected override bool IsWanted(bool paintable, bool polishable) => polishable;

    protected override void Aim(Hit? hit, Vector3 far, float seconds)
    {
        pad.LocalAngles = new Vector3(0, padAngle = (padAngle + padSpeed * seconds) % 360, 0);
        if (hit is not { } met || met.Object.Get<PaintCanvas>() == null)
        {
            ComeBack();
            return;
        }
        sinceLook += seconds;
        if (!isOnSurface || sinceLook >= SecondsBetweenLooks)
        {
            sinceLook = 0;
            if (met.Normal != lastNormal) polisherTargetRot = LyingOn(lastNormal = met.Normal);
        }
        polisherTargetPos = met.Point;
        if (!isOnSurface)
        {
            isOnSurface = true;
            prop.StopAllAnimations();
            cleaningParticles?.Play();
        }
        if (Vector3.Distance(Transform.Position, polisherTargetPos) > SameSpot) Transform.Position = Vector3.Lerp(Transform.Position, polisherTargetPos, Math.Clamp(seconds * polishMoveSpeed, 0, 1));
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, polisherTargetRot, Math.Clamp(seconds * polishRotateSpeed, 0, 1));
        float size = world.player!.animator?.ReachBesideWork(Vector3.Distance(world.player.Eyes.GetRay().From, Transform.Position)) ?? 1;
        Transform.LocalScale = Vector3.Lerp(Transform.LocalScale, new Vector3(size), Math.Clamp(seconds * polishMoveSpeed, 0, 1));
    }

    /// <summary>On its pad, and never turned against the hands that hold it: ahead on a hood, upwards on a door.</summary>
    Quaternion LyingOn(Vector3 normal)
    {
        Vector3 aside = world.player!.Transform.Right, right = aside - normal * Vector3.Dot(aside, normal);
        if (right.LengthSquared() < 0.01f) right = Vector3.Cross(normal, Vector3.UnitY);
        right = Vector3.Normalize(right);
        Vector3 ahead = Vector3.Cross(right, normal);
        (float sin, float cos) = MathF.SinCos(Aslant);
        (right, ahead) = (cos * right + sin * ahead, cos * ahead - sin * right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(right.X, right.Y, right.Z, 0, normal.X, normal.Y, normal.Z, 0, ahead.X, ahead.Y, ahead.Z, 0, 0, 0, 0, 1));
    }

    void ComeBack()
    {
        if (!isOnSurface) return;
        isOnSurface = false;
        Transform.LocalScale = Vector3.One;
        cleaningParticles?.Stop();
        if (prop.holdingPoint is { } hands && prop.isHeld && Object.ActiveInTree) prop.PickUpAnimated(hands);
    }
}
