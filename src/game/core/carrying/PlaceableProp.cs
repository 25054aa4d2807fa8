namespace Kestrum;

/// <summary>
/// Lets a thing be carried: it is free and falls, or held and hangs in a hand, or placed and stays where it was put.
/// </summary>
public sealed class PlaceableProp : Component
{
    const float Rests = 0.08f, Within = 0.9f; // metres above it, of its size

    static readonly Collider[] onTop = new Collider[8];

    const float WallAhead = 1.5f, ProbeFrom = 0.25f, Hop = 0.5f, FarThrow = 3, UsualThrow = 0.8f, BeforeHisFeet = 0.9f, BelowHisEyes = 0.6f;

    [Handed] readonly IWithHero world = null!;
    static readonly HighlightProfile usual = new();
    HighlightProfile? hint;
    bool isOutlined;
    Routine? _snapRoutine;
    Sequence? _snapTween;

    /// <summary>How the hands hold it.</summary>
    public string playerIdleAnimation = "";
    public EHandAnimCombo handAnimCombo;
    public Vector3 holdOffset, angleOffset, placeOffset, placeAngleOffset;

    /// <summary>Where hands close round it, if somebody said so: forward leads out of the palm, up to the thumb.</summary>
    public Transform? rightHandle, leftHandle;

    /// <summary>Seconds on the way into the hand, and onto a place.</summary>
    public float snapSpeed = 0.15f, placeSnapSpeed = 0.15f;

    /// <summary>In newton seconds, and degrees upward.</summary>
    public float throwForce = 10, throwAngle = 20;
    public List<Collider> colliders = [];
    public HighlightEffect? highlight;

    [NotAuthored] public bool isHeld { get; private set; }
    [NotAuthored] public Transform? holdingPoint { get; private set; }

    public Body? rb => Object.Get<Body>();

    public void PickUpAnimated(Transform point)
    {
        StopAllAnimations();
        (isHeld, holdingPoint) = (true, point);
        Object.SetParent(point.Object);
        TurnOffPhysics();
        _snapRoutine = StartRoutine(Snap(point, holdOffset, angleOffset, snapSpeed, followsTarget: true));
    }

    public void PlaceAnimated(Transform target) => PlaceAnimated(target, placeOffset, placeAngleOffset, placeSnapSpeed);

    /// <param name="over">How high it rises on its way, in meters.</param>
    public void PlaceAnimated(Transform target, Vector3 localOffset, Vector3 localAngleOffset, float duration, float over = 0)
    {
        StopAllAnimations();
        isHeld = false;
        DisableRB();
        if (Object.ActiveInTree) _snapRoutine = StartRoutine(Snap(target, localOffset, localAngleOffset, duration, followsTarget: false, over));
        else SnapToTargetInstant(target, localOffset, localAngleOffset);
    }

    public void SnapToTargetInstant(Transform target, Vector3 localOffset, Vector3 localAngleOffset)
    {
        SetKinematic();
        SetSolid(false);
        Put(target, localOffset, localAngleOffset);
    }

    /// <summary>Glides there and becomes a part of the target.</summary>
    public void TweenToTarget(Transform? target, Vector3 localOffset, Vector3 localAngleOffset, float duration)
    {
        (isHeld, holdingPoint) = (false, null);
        if (target == null) return;
        StopAllAnimations();
        SetKinematic();
        Object.SetParent(null);
        _snapTween = Stage.Tweens.Sequence(Object)
            .Append(Transform.MoveTo(target.PointToWorld(localOffset), duration))
            .Join(Transform.TurnTo(target.Rotation * Angles.ToRotation(localAngleOffset), duration));
        _snapTween.With(Ease.InOutSine).OnEnd(() => Put(target, localOffset, localAngleOffset));
    }

    public void PlaceNow(Transform target, bool parent)
    {
        isHeld = false;
        SetKinematic();
        if (parent) Object.SetParent(target.Object.Parent);
        Transform.SetPose(target.Position, target.Rotation);
    }

    /// <summary>Out of the hand or off its place; it stays where it is until somebody makes it fall.</summary>
    public void LetGo()
    {
        StopAllAnimations();
        (isHeld, holdingPoint) = (false, null);
        Object.SetParent(null);
        SetSolid(true);
    }

    Transform View => world.hero?.Gaze ?? Transform;

    public void Throw()
    {
        LetGo();
        SetDynamic();
        if (rb == null) return;
        Landing.Await(Object);
        Vector3 ahead = View.Forward;
        var what = new HitFilter(world.walking.propThrowGroundMask, WithTriggers: false, Except: Object);
        if (DropRoom.IsAtCar(Stage.Physics, Transform.Position, ahead, FarThrow) || Stage.Physics.Ray(Transform.Position + ahead * ProbeFrom, ahead, WallAhead, what, out _) || world.hero is { } hero && DropRoom.FallsOntoThings(Object, Transform.Position + hero.Transform.Forward * UsualThrow, hero.Transform.Position.Y)) LayDown();
        else Fling();
    }

    /// <summary>Nobody takes the lowest tier of a cake and leaves the others in the air: what lies on it comes first.</summary>
    public GenericHeldProp TopOfStack(GenericHeldProp lowest)
    {
        if (colliders is not [{ Enabled: true, IsTrigger: false, Bounds: var own }, ..]) return lowest;
        var slab = new Vector3(own.Size.X * Within, Rests, own.Size.Z * Within);
        int count = Stage.Physics.OverlapBox(own.Center with { Y = own.Max.Y + Rests / 2 }, slab, Quaternion.Identity, new HitFilter(LayerMask.All, WithTriggers: false, Except: Object), onTop);
        foreach (Collider found in onTop[..count])
            if (found.Object.GetUpwards<GenericHeldProp>() is { prop: { isHeld: false } above } thing && thing.nameId == lowest.nameId && found.Bounds.Min.Y > own.Max.Y - Rests)
                return above.TopOfStack(thing);
        return lowest;
    }

    /// <summary>What spills or breaks is thrown nowhere.</summary>
    public void PutDown()
    {
        Landing.Await(Object);
        LayDown();
    }

    /// <summary>Before his feet, upright.</summary>
    public void LayDown()
    {
        LetGo();
        SetDynamic();
        Transform view = View;
        Transform.Rotation = Angles.ToRotation(new Vector3(0, Transform.WorldAngles.Y, 0));
        WarpTo(view.Position + Vector3.Normalize(view.Forward.XZPlane() + Vector3.UnitZ * 1e-4f) * BeforeHisFeet - Vector3.UnitY * BelowHisEyes);
        if (world.hero is { } hero) WarpTo(DropRoom.FindAround(Object, hero.Transform));
        rb?.AddForce(Vector3.UnitY * Hop, ForceKind.VelocityChange);
    }

    /// <summary>Even at what stands right before him.</summary>
    public void Fling()
    {
        LetGo();
        SetDynamic();
        rb?.AddForce(Vector3.Transform(View.Forward, Quaternion.CreateFromAxisAngle(View.Right, -throwAngle * MathF.PI / 180)) * throwForce, ForceKind.Impulse);
    }

    public void WarpTo(Vector3 position)
    {
        if (rb is { } body) body.Warp(position, Transform.Rotation);
        else Transform.Position = position;
    }

    public void SetOutline(bool on)
    {
        isOutlined = on;
        if (highlight == null) return;
        highlight.ProfileLoad(on || hint == null ? usual : hint);
        highlight.highlighted = on || hint != null;
    }

    /// <summary>It glows like this until the next null, but for the moments in which somebody looks at it.</summary>
    public void HintAs(HighlightProfile? profile)
    {
        hint = profile;
        SetOutline(isOutlined);
    }

    public void SetLayer(Layer layer)
    {
        Object.Layer = layer;
        foreach (Collider collider in colliders) collider.Object.Layer = layer;
    }

    public void SetKinematic() => rb?.Motion = Motion.Kinematic;

    public void SetDynamic()
    {
        SetSolid(true);
        rb?.Interpolates = true;
        rb?.Motion = Motion.Dynamic;
        Object.GetOrAdd<FloorShade>().Begin();
    }

    public void DisableRB()
    {
        rb?.Interpolates = false;
        SetKinematic();
    }

    /// <summary>Can be looked at, but nothing bumps into it.</summary>
    public void SetKinematicTrigger()
    {
        DisableRB();
        SetSolid(false);
    }

    public void DisablePhysics() => SetKinematicTrigger();

    /// <summary>Neither bumped into nor looked at.</summary>
    public void TurnOffPhysics()
    {
        DisableRB();
        foreach (Collider collider in colliders) collider.Enabled = false;
    }

    public void TurnOnColliders()
    {
        foreach (Collider collider in colliders) collider.Enabled = true;
    }

    public void StopAllAnimations()
    {
        _snapRoutine?.Stop();
        _snapTween?.Kill();
        (_snapRoutine, _snapTween) = (null, null);
    }

    protected override void OnCreated()
    {
        if (colliders.Count == 0) Object.GetInTree(colliders, includeInactive: true);
        highlight ??= Object.Get<HighlightEffect>();
    }

    void SetSolid(bool solid)
    {
        foreach (Collider collider in colliders) (collider.Enabled, collider.IsTrigger) = (true, !solid);
    }

    void Put(Transform target, Vector3 localOffset, Vector3 localAngleOffset)
    {
        Object.Active = true;
        Object.SetParent(target.Object);
        Transform.SetLocalPose(localOffset, Angles.ToRotation(localAngleOffset));
        (_snapRoutine, _snapTween) = (null, null);
    }

    IEnumerator<Wait> Snap(Transform target, Vector3 localOffset, Vector3 localAngleOffset, float duration, bool followsTarget, float over = 0)
    {
        (Vector3 from, Quaternion turned) = (Transform.Position, Transform.Rotation);
        Quaternion offset = Angles.ToRotation(localAngleOffset);
        for (float t = 0; t < 1;)
        {
            t += Stage.Clock.FrameSeconds / duration;
            float share = Math.Min(t, 1);
            Vector3 place = Vector3.Lerp(from, target.PointToWorld(localOffset), share) + 4 * over * share * (1 - share) * Vector3.UnitY;
            Transform.SetPose(place, Quaternion.Slerp(turned, target.Rotation * offset, share));
            yield return Wait.Frame;
        }
        if (!followsTarget) SetSolid(false);
        Put(target, localOffset, localAngleOffset);
    }
}
