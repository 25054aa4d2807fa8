namespace Kestrum;

/// <summary>Moves the player's arms: what they hold, how they walk along, and where they lie on a steering wheel.</summary>
[Needs<Animator>]
public sealed class PlayerAnimator : Component, IEveryFrame, ILateFrame
{
    const int Body = 0, RightHand = 1, LeftHand = 2;
    const float GrabFade = 0.0652f, IdleFade = 0.125f, DrivingFade = 0.2f, ToiletFade = 0.15f, ToolStart = 0.15f;
    const float OfWrist = 0.3f, EyeRoom = 0.3f, TakeHold = 0.35f, LetsGo = 0.2f, LeanForward = 0.12f;
    const float PushLength = 0.55f, PushApart = 0.13f, PushSeconds = 0.16f, PushStays = 0.1f, BelowEyes = 0.17f;

    const float ArmReach = 0.7f, ReachForward = 0.45f, GrowsFast = 14, BarelyGrown = 0.02f, Folded = 0.001f, LongestReach = 1.45f;

    /// <summary>For a part: in seconds, and how far in meters.</summary>
    const float ReachesIn = 0.14f, ReachesFor = 0.4f, ThereAlready = 0.01f;

    /// <summary>Beside his work everything is smaller by that. The sine and cosine of 45 degrees: so far his arm comes from below his eyes.</summary>
    const float Slender = 0.7f, FromBelow = 0.71f;

    /// <summary>Nearly straight, so that its elbow does not stand out into what he looks at.</summary>
    const float Outstretched = 0.96f;
    const string Skin = "skin";
    const string InBothHands = "Hold Part", IsMoving = "IsMoving", RunBlend = "RunBlend", CanIgnoreRig = "CanIgnoreRig";

    /// <summary>How a hand lies round a handle: as one carries a case, and as one lifts a mug.</summary>
    static readonly HandGrip fromAbove = new(Vector3.Zero, Quaternion.Identity),
        fromAside = new(new Vector3(-0.82f, 0, 0.43f) * HandGrip.HalfHandle, Quaternion.CreateFromYawPitchRoll(0.96f, 0, MathF.PI)),
        withLeft = new(new Vector3(0, -0.02f, 0), Quaternion.Identity),
        flat = HandGrip.Make(1, Vector3.Zero, palm: Vector3.UnitZ, fingers: Vector3.UnitY),
        overCap = HandGrip.Make(1, new Vector3(0.012f, 0.042f, -0.026f), palm: new Vector3(-0.35f, -1, 0.25f), fingers: new Vector3(-0.9f, 0, 0.45f));

    /// <summary>
    /// Where his shoulder is for who watches his hand from near, in lengths of his arm. Farther away it would be brought along
    /// anew in each frame, and jump back.
    /// </summary>
    static readonly Vector3 fromTheRight = new(0.85f, -0.06f, -0.33f);

    /// <summary>The same at a wrench: straight to the lower edge of the picture, beyond which his sleeve ends. Any longer he would lean after it, farther in each frame.</summary>
    static readonly Vector3 fromBelow = new(0.26f, -0.79f, -0.43f);
    const float Sleeve = 0.1f, LongestArm = 2;

    /// <summary>His sleeves are not what one wants to see from near.</summary>
    static readonly Vector3 belowPicture = new(0, -0.15f, -0.13f);

    /// <summary>Where his arm comes from beside his work, in the picture.</summary>
    static readonly Vector3 lowerRight = new(0.6f, -0.8f, 0);

    /// <summary>In seconds, to the places on a new steering wheel.</summary>
    public float handIkMoveTime = 0.4f;

    // All of these are shares a second.
    public float IKGainSpeed = 1.2f, IKLooseSpeed = 0.9f, RigWeightGainSpeed = 2, RigWeightLossSpeed = 2, LayerWeightGainSpeed = 2;

    public string useScrewDriver = "Turn Tool Left", useWrench = "Turn Tool Left", handsDown = "Hands Up", openDoor = "Open Door";

    public Transform eyes = null!, handIkRight = null!, handIkLeft = null!;

    /// <summary>The middle of what a closed hand holds: forward leads out of the palm, up to the thumb.</summary>
    public Transform gripRight = null!, gripLeft = null!;
    public Reach chainIkRight = null!, chainIkLeft = null!;

    /// <summary>The rest of him, for when he is seen from outside.</summary>
    public List<SceneObject> modelFullObject = [];
    public HandsMeshSkin? skinNormal, skinWarm;

    [Handed] readonly GameWorld world = null!;

    bool isShown = true, isCarrying;
    float grown = 1, growTo = 1, besideWork;
    bool isBesideWork, isPouring;
    float leaning, ikLooseSpeed, pouring;

    /// <summary>A part on its way to its place, and one on its way into his hands.</summary>
    Transform? brought, taken;

    /// <summary>What his hands hold on to is moved with it by as much as they reach out, and where that part will lie before his eyes.</summary>
    Transform? reachingOut;
    Vector3 heldAt;
    float reached;

    /// <summary>A cap that his right hand twists, and where that lies on it.</summary>
    CanisterCap? twisted;
    Transform? onCap;

    /// <summary>A tank may lie right behind the car's face: his arm goes over that, and not through it. So does the cap in his hand.</summary>
    MeshView? overAll;

    /// <summary>What his right fist turns, and where that lies round its handle.</summary>
    Wrench? turned;
    Transform? onHandle;
    Vector3 upright, eyesAbove;
    HeroFlags animFlags;
    string _currentIdleBool = "";
    float targetIkWeightLeft, targetIkWeightRight, ikWeightLeft, ikWeightRight;
    float targetLayerWeightLeft, targetLayerWeightRight, targetRigWeight, rigWeight = 1, _runBlend;

    [NotAuthored] public Animator animator { get; private set; } = null!;
    [NotAuthored] public MeshView handsMesh { get; private set; } = null!;

    /// <summary>One looks at what he works on, and not through his eyes: his arm comes in from the right, where it hides nothing.</summary>
    [NotAuthored] public bool IsWatchedFromNear { get; private set; }

    /// <summary>Runs when a blow or a push arrives.</summary>
    [NotAuthored] public Action? HitCallback { get; set; }

    /// <summary>After the picture has moved.</summary>
    public override int FrameOrder => 9_500;

    public void UpdateState(HeroFlags flags)
    {
        if (flags.IsInCar && !animFlags.IsInCar) animator.CrossFade("Driving", DrivingFade, Body);
        if (!flags.IsInCar && animFlags.IsInCar) ShowHands(false);
        if (flags.CarFPSMode != animFlags.CarFPSMode) ShowHands(flags is { CarFPSMode: true, IsInCar: true });
        animator.Set(IsMoving, flags.IsWalking || flags.isMoving);
        animFlags = flags;
    }

    public void ShowHands(bool show) => isShown = show;

    public void SetWarmClothsMesh() => Wear(skinWarm);
    public void SetNormalClothsMesh() => Wear(skinNormal);

    public void WatchFromNear(bool on)
    {
        LeanOver(null);
        (IsWatchedFromNear, isPouring, twisted, turned) = (on, false, null, null);
        if (on) return;
        pouring = 0;
        LeftArm.LocalScale = Vector3.One;
    }

    void LeanOver(MeshView? cap)
    {
        if (cap == overAll) return;
        overAll?.IsBeforeAll = false;
        overAll = cap;
        cap?.IsBeforeAll = true;
        handsMesh.IsBeforeAll = cap != null;
    }

    /// <summary>With the canister in his left hand.</summary>
    public void TwistOff(CanisterCap cap, PlaceableProp held)
    {
        bool isInLeftHand = twisted != null;
        WatchFromNear(true);
        LeanOver(cap.Object.IsWithin(held.Object) ? null : cap.Object.GetInTree<MeshView>());
        twisted = cap;
        onCap ??= Object.AddChild("on cap").Transform;
        FollowCap();
        PlayHoldCarPart("Driving");
        PlayGrabCombo(EHandAnimCombo.Right);
        Lay(handIkRight, chainIkRight, gripRight, onCap, overCap);
        if (!isInLeftHand) Lay(handIkLeft, chainIkLeft, gripLeft, held.rightHandle!, withLeft);
        (ikWeightLeft, ikWeightRight, targetIkWeightLeft, targetIkWeightRight) = (1, 1, 1, 1);
    }

    /// <summary>With his right hand alone: the other arm would hang right before the camera.</summary>
    public void PourFromNear(PlaceableProp held)
    {
        WatchFromNear(true);
        isPouring = true;
        (targetIkWeightLeft, ikLooseSpeed) = (0, 1 / LetsGo);
        if (held.rightHandle is { } handle) Lay(handIkRight, chainIkRight, gripRight, handle, fromAside);
    }

    /// <summary>His right hand lies on a place that moves, with the palm ahead and the fingers up.</summary>
    public void WorkFromNear(Transform place) => WorkFromNear(place, flat);

    /// <summary>His right fist stays round its handle, whatever bolt that turns.</summary>
    public void TurnFromNear(Wrench wrench)
    {
        onHandle ??= Object.Parent!.AddChild("on handle").Transform;
        WorkFromNear(onHandle, fromAbove);
        turned = wrench;
        FollowHandle();
    }

    void WorkFromNear(Transform place, HandGrip grip)
    {
        PlayHoldCarPart("Driving");
        WatchFromNear(true);
        isPouring = true;
        (targetIkWeightLeft, ikLooseSpeed) = (0, 1 / LetsGo);
        Lay(handIkRight, chainIkRight, gripRight, place, grip);
        (ikWeightRight, targetIkWeightRight) = (1, 1);
    }

    public void StopWorkingFromNear()
    {
        WatchFromNear(false);
        LetGo();
        PlayIdle();
    }

    public void PlayGrabToIdle(GenericHeldProp prop) => PlayGrabToIdle(prop.prop);

    public void PlayGrabToIdle(PlaceableProp prop)
    {
        if (prop.playerIdleAnimation != "") OverrideIdle(prop.playerIdleAnimation);
        PlayGrabCombo(prop.handAnimCombo);
        if (prop.rightHandle is { } right) CloseRound(handIkRight, chainIkRight, gripRight, right, ref ikWeightRight, ref targetIkWeightRight);
        if (prop.leftHandle is { } left) CloseRound(handIkLeft, chainIkLeft, gripLeft, left, ref ikWeightLeft, ref targetIkWeightLeft);
        if (prop is { playerIdleAnimation: InBothHands, holdingPoint: { } point })
            CloseRound(prop.Object, point.LocalPosition + prop.holdOffset, prop.angleOffset, 1, point.Object.Parent!.Transform);
    }

    /// <summary>Until <see cref="PlayIdle"/>.</summary>
    public void PlayHoldCarPart(string idle)
    {
        OverrideIdle(idle);
        PlayGrabAnim();
    }

    public void PlayGrabCombo(EHandAnimCombo combo)
    {
        ShowHands(true); // whoever has driven has put them away
        switch (combo)
        {
            case EHandAnimCombo.Right:
                targetLayerWeightRight = 1;
                animator.CrossFade("Grab R", GrabFade, RightHand);
                break;
            case EHandAnimCombo.Left:
                targetLayerWeightLeft = 1;
                animator.CrossFade("Grab L", GrabFade, LeftHand);
                break;
            default: PlayWithBothHands("Grab", GrabFade); break;
        }
    }

    public void PlayGrabAnim() => PlayGrabCombo(EHandAnimCombo.Default);

    public void PlayIdle()
    {
        ExitCurrentIdleOverride();
        PlayWithBothHands("Idle", IdleFade);
    }

    public void ExitCurrentIdleOverride()
    {
        if (!HasCustomIdle()) return;
        animator.Set(_currentIdleBool, false);
        _currentIdleBool = "";
    }

    public bool HasCustomIdle() => _currentIdleBool != "";

    public void PlayUseWrench() => PlayTool(useScrewDriver);
    public void PlayUseScrewdriver() => PlayTool(useWrench);

    public void PlayOpenDoor()
    {
        rigWeight = targetRigWeight = 1;
        animator.CrossFade(openDoor, GrabFade, Body);
    }

    public void HandsDown()
    {
        StopIkNow(false);
        PlayWithBothHands(handsDown, GrabFade);
    }

    public void PlayHitAnimationTwoHands(string useAnimation, Action hitCallback)
    {
        HitCallback = hitCallback;
        PlayWithBothHands(useAnimation, GrabFade);
    }

    public void AnimEventHit() => HitCallback?.Invoke();

    public void PlayToilet1() => PlayWithBothHands("Toilet 1", ToiletFade);

    /// <summary>Lays the hands on the wheel, wherever it turns; without one they are put away.</summary>
    public void SetSteeringWheelTargets(SteeringWheelHandsTarget? target)
    {
        ShowHands(target != null);
        (chainIkLeft.Enabled, chainIkRight.Enabled) = (target != null, target != null);
        if (target == null) return;
        Follow(handIkLeft, target.leftTarget);
        Follow(handIkRight, target.rightTarget);
        (targetIkWeightLeft, targetIkWeightRight, ikLooseSpeed) = (1, 1, IKLooseSpeed);
    }

    /// <summary>Both fists on a bar, wherever it goes.</summary>
    public void PlayHoldHandle(SteeringWheelHandsTarget handle)
    {
        PlayHoldCarPart("Driving");
        SetSteeringWheelTargets(handle);
    }

    /// <summary>Both hands close round it where it will hang.</summary>
    public void PlayHoldCarPart(MainCarPart part, Transform place)
    {
        place = ReachFor(part, place);
        if (part.PlaceID == CarAssembler.PlaceId_SteeringWheel && part.Object.GetInTree<SteeringWheelHandsTarget>(includeInactive: true) is { } rim)
        {
            PlayHoldCarPart("Driving");
            LayOnRim(handIkLeft, chainIkLeft, rim.leftTarget, part, place);
            LayOnRim(handIkRight, chainIkRight, rim.rightTarget, part, place);
            StartCarrying();
            return;
        }
        HeldCarPart held = part.heldPart;
        (HandGrip Left, HandGrip Right)? grips = HandGrip.On(part.Object, held.heldPosition, held.heldAngles, held.heldScale, held.grip);
        PlayHoldCarPart(grips is { Left.IsFist: true } ? "Driving" : grips is { Left.IsBelow: true } or { Right.IsBelow: true } ? "Hold Lid" : held.holdAnimation);
        if (grips != null) CloseRound(grips.Value, place);
    }

    /// <summary>Nothing flies into his hands: they reach out for it, and come back with it.</summary>
    Transform ReachFor(MainCarPart part, Transform place)
    {
        reachingOut ??= place.Object.AddChild("reaching out").Transform;
        HeldCarPart held = part.heldPart;
        taken = part.VisualCenter ?? part.Transform;
        heldAt = held.heldPosition + Vector3.Transform(part.Transform.PointToLocal(taken.Position) * held.heldScale, Angles.ToRotation(held.heldAngles));
        reached = 0;
        return reachingOut;
    }

    void ReachOut(float seconds)
    {
        if (taken == null || reachingOut == null) return;
        reached = MathF.Min(reached + seconds / ReachesIn, 1);
        Vector3 way = taken.Object.IsAlive() ? reachingOut.Object.Parent!.Transform.PointToLocal(taken.Position) - heldAt : Vector3.Zero;
        float far = way.Length();
        reachingOut.LocalPosition = far > 0 ? way / far * MathF.Min(far, ReachesFor) * Ease.InOutSine.At(reached) : way;
        if (reached >= 1 && far < ThereAlready) (taken, reachingOut.LocalPosition) = (null, Vector3.Zero);
    }

    void CloseRound(SceneObject thing, Vector3 position, Vector3 angles, float scale, Transform place, Bounds? within = null)
    {
        if (HandGrip.On(thing, position, angles, scale, within) is { } grips) CloseRound(grips, place);
    }

    void CloseRound((HandGrip Left, HandGrip Right) grips, Transform place)
    {
        Lay(handIkLeft, chainIkLeft, gripLeft, place, grips.Left);
        Lay(handIkRight, chainIkRight, gripRight, place, grips.Right);
        StartCarrying();
    }

    void StartCarrying()
    {
        (ikWeightLeft, ikWeightRight, targetIkWeightLeft, targetIkWeightRight) = (1, 1, 1, 1);
        isCarrying = true;
    }

    static void CloseRound(Transform target, Reach chain, Transform inHand, Transform handle, ref float weight, ref float wanted)
    {
        Lay(target, chain, inHand, handle, fromAbove);
        (weight, wanted) = (1, 1);
    }

    /// <summary>
    /// His arms are too short for much of what he works on. So they grow about his eyes, and with them what he holds: to him it
    /// looks the same, and yet it lies where it should. The right hand does it alone, from below and slender: he sees the place that
    /// he works on, and what is still to do round it. Called in each frame as long as that lasts; tells how many times.
    /// </summary>
    public float ReachBesideWork(float away)
    {
        isBesideWork = true;
        return growTo = MathF.Max(Slender * away / ArmReach, 1);
    }

    public bool IsReachingOut => grown > 1 + BarelyGrown;

    /// <summary>The right hand stays on it as it lies there now.</summary>
    public void HoldOnTo(Transform thing)
    {
        Transform hand = chainIkRight.Transform;
        handIkRight.SetPose(hand.Position, hand.Rotation);
        handIkRight.Object.SetParent(thing.Object);
        chainIkRight.Enabled = true;
        (ikWeightRight, targetIkWeightRight) = (1, 1);
    }

    /// <summary>Lets the hands slip off.</summary>
    public void StopIk() => (targetIkWeightLeft, targetIkWeightRight, isCarrying, brought, taken) = (0, 0, false, null, null);

    /// <summary>Off what they held, which may be gone in a moment.</summary>
    public void LetGo()
    {
        StopIk();
        foreach (Transform target in (ReadOnlySpan<Transform>)[handIkLeft, handIkRight])
        {
            Stage.Tweens.Kill(target.Object);
            target.Object.SetParent(animator.Object.Parent);
        }
        ikLooseSpeed = 1 / LetsGo;
    }

    /// <summary>A part does not fly by itself: the hands go along with it as far as they reach.</summary>
    /// <param name="held">Where it was in them.</param>
    /// <param name="seconds">Until it lies where it belongs.</param>
    public void Bring(Transform part, Matrix4x4 held, float seconds)
    {
        if (ikWeightLeft <= 0 || ikWeightRight <= 0 || !Matrix4x4.Invert(held, out Matrix4x4 toPart)) return;
        Quaternion turn = Quaternion.Conjugate(Turn(held));
        foreach (Transform hand in (ReadOnlySpan<Transform>)[handIkLeft, handIkRight])
        {
            (Vector3 place, Quaternion lies) = (Vector3.Transform(hand.Position, toPart), turn * hand.Rotation);
            hand.Object.SetParent(part.Object, keepWorldPose: false);
            hand.SetLocalPose(place, lies);
        }
        (ikWeightLeft, ikWeightRight, targetIkWeightLeft, targetIkWeightRight) = (1, 1, 1, 1);
        brought = part;
        StartRoutine(LetGoOf(part.Object, seconds));

        static Quaternion Turn(Matrix4x4 pose) => Matrix4x4.Decompose(pose, out _, out Quaternion turn, out _) ? turn : Quaternion.Identity;
    }

    /// <summary>The arms grow as <see cref="ReachBesideWork"/> tells, and let go before one sees that.</summary>
    float ReachAlong()
    {
        float reach = MathF.Max(Vector3.Distance(eyes.Position, handIkLeft.Position), Vector3.Distance(eyes.Position, handIkRight.Position)) / ArmReach;
        if (reach > LongestReach) LetGo();
        return Math.Clamp(reach, 1, LongestReach);
    }

    /// <summary>With both palms, against what falls shut or stands before its place.</summary>
    public void Push(Vector3 place)
    {
        LetGo();
        Stretch(-1, handIkLeft, chainIkLeft, gripLeft, place);
        Stretch(1, handIkRight, chainIkRight, gripRight, place);
        (ikWeightLeft, ikWeightRight, targetIkWeightLeft, targetIkWeightRight) = (1, 1, 1, 1);
        StartRoutine(LetGoOf(animator.Object.Parent!, PushSeconds + PushStays));
    }

    /// <summary>With his right hand alone: what swings open, and what is small.</summary>
    public void Pull(Vector3 place)
    {
        LetGo();
        Stretch(1, handIkRight, chainIkRight, gripRight, place);
        (ikWeightRight, targetIkWeightRight) = (1, 1);
        StartRoutine(LetGoOf(animator.Object.Parent!, PushSeconds + PushStays));
    }

    /// <summary>A heavy lever: his right fist goes along with it.</summary>
    public void PullLever(Vector3 from, Vector3 to, float seconds)
    {
        LetGo();
        PlayHoldCarPart("Driving");
        CloseRound(from, PushSeconds);
        (ikWeightRight, targetIkWeightRight) = (1, 1);
        StartRoutine(GoAlong(to, seconds));
    }

    IEnumerator<Wait> GoAlong(Vector3 to, float seconds)
    {
        yield return Wait.Seconds(PushSeconds);
        if (IsStillFree()) CloseRound(to, seconds - PushSeconds);
        yield return Wait.Seconds(seconds - PushSeconds);
        if (!IsStillFree()) yield break;
        LetGo();
        PlayIdle();

        bool IsStillFree() => world is { player: { state.flags.IsInCar: false } player } && !player.state.HoldsSomething();
    }

    /// <summary>Where he sees it, as far as his arm reaches.</summary>
    void CloseRound(Vector3 place, float seconds)
    {
        Transform body = animator.Object.Parent!.Transform;
        Vector3 way = Vector3.Transform(Vector3.Normalize(place - eyes.Position), Quaternion.Conjugate(body.Rotation));
        Lay(handIkRight, chainIkRight, gripRight, body, HandGrip.Make(1, body.PointToLocal(eyes.Position) + way * PushLength, palm: -Vector3.UnitX, fingers: Vector3.UnitZ), seconds);
    }

    void Stretch(int side, Transform hand, Reach chain, Transform inHand, Vector3 place)
    {
        Transform body = animator.Object.Parent!.Transform;
        Vector3 way = Vector3.Transform(Vector3.Normalize(place - eyes.Position), Quaternion.Conjugate(body.Rotation));
        Vector3 palm = body.PointToLocal(eyes.Position) + way * PushLength + new Vector3(side * PushApart, -BelowEyes, 0);
        Lay(hand, chain, inHand, body, HandGrip.Make(side, palm, palm: way, fingers: Vector3.UnitY), PushSeconds);
    }

    IEnumerator<Wait> LetGoOf(SceneObject thing, float seconds)
    {
        yield return Wait.Seconds(seconds);
        // They may hold the next one by now.
        if (handIkLeft.Object.Parent == thing && handIkRight.Object.Parent == thing) LetGo();
    }

    public void StopIkNow(bool reparent)
    {
        StopIk();
        (ikWeightLeft, ikWeightRight) = (0, 0);
        (chainIkLeft.Enabled, chainIkRight.Enabled) = (false, false);
        if (!reparent) return;
        handIkLeft.Object.SetParent(animator.Object.Parent);
        handIkRight.Object.SetParent(animator.Object.Parent);
    }

    public void SetFullMode(bool full)
    {
        foreach (SceneObject part in modelFullObject) part.Active = full;
    }

    public void EveryFrame(float seconds)
    {
        ikWeightLeft = Towards(ikWeightLeft, targetIkWeightLeft, IKGainSpeed * seconds, ikLooseSpeed * seconds);
        ikWeightRight = Towards(ikWeightRight, targetIkWeightRight, IKGainSpeed * seconds, ikLooseSpeed * seconds);
        animator.Set(RunBlend, _runBlend = Towards(_runBlend, targetRigWeight, seconds, seconds));

        bool isFree = animator.HasTag(CanIgnoreRig) && targetIkWeightLeft <= 0 && targetIkWeightRight <= 0
            && animator.WeightOf(LeftHand) <= 0 && animator.WeightOf(RightHand) <= 0;
        rigWeight = Towards(rigWeight, isFree ? 0 : 1, RigWeightGainSpeed * seconds, RigWeightLossSpeed * seconds);
        (chainIkLeft.Weight, chainIkRight.Weight) = (ikWeightLeft * rigWeight, ikWeightRight * rigWeight);

        // Heavy things are carried far out: the shoulders come along.
        leaning = Towards(leaning, isCarrying ? 1 : 0, seconds / TakeHold, seconds / TakeHold);
        grown = brought != null && handIkRight.Object.Parent == brought.Object ? ReachAlong() : float.Lerp(grown, growTo, 1 - MathF.Exp(-GrowsFast * seconds));
        growTo = 1;
        Transform.LocalScale = new Vector3(grown);
        Transform.LocalPosition = upright + eyesAbove * (1 - grown) + Vector3.UnitZ * (LeanForward * leaning + ReachForward * (grown - 1));
        Transform.LocalRotation = Quaternion.Identity;
        pouring = Towards(pouring, isPouring ? 1 : 0, seconds / TakeHold, seconds / TakeHold);
        if (IsWatchedFromNear && Stage.Drawing.Camera is { Transform: var view }) ComeFromBelow(view);
        else ComeFromBesideWork(seconds);

        float step = LayerWeightGainSpeed * seconds;
        animator.SetWeight(LeftHand, Towards(animator.WeightOf(LeftHand), targetLayerWeightLeft, step, step));
        animator.SetWeight(RightHand, Towards(animator.WeightOf(RightHand), targetLayerWeightRight, step, step));
    }

    /// <summary>As if that were his eyes.</summary>
    void ComeFromBelow(Transform view)
    {
        FollowHandle();
        float share = Ease.InOutSine.At(pouring);
        if (turned != null) StretchBeyondPicture(view);
        // His other shoulder, which does not fold away with its arm, turns out of the picture.
        Transform.Rotation = view.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, -share * MathF.PI / 2);
        Transform.Position += view.PointToWorld(belowPicture) - eyes.Position;
        LeftArm.LocalScale = new Vector3(MathF.Max(1 - share, Folded));
        // Any other way his sleeve would stand large between the camera and what he pours.
        if (share > 0) Transform.Position += share * ToShoulder(Vector3.Transform(turned == null ? fromTheRight : fromBelow, view.Rotation));
        FollowCap();
    }

    /// <summary>Far from the bolts his arm is too short for that, and nobody sees there that it grows.</summary>
    void StretchBeyondPicture(Transform view)
    {
        float edge = MathF.Tan(Stage.Drawing.Camera!.FieldOfView * MathF.PI / 360);
        Vector3 hand = view.PointToLocal(onHandle!.Position);
        float missing = (hand.Y + hand.Z * edge + Sleeve) / -(fromBelow.Y + fromBelow.Z * edge);
        float longer = Math.Clamp(missing / ArmLength, 1, LongestArm);
        Transform.LocalScale *= longer;
        onHandle.LocalScale = new Vector3(longer);
    }

    /// <summary>So that the wrist bends as little as it can.</summary>
    void FollowHandle()
    {
        if (turned is not { Handle: { } handle } || onHandle == null || Stage.Drawing.Camera is not { Transform: var view }) return;
        // Square to the handle, as a fist is.
        Vector3 ahead = -Vector3.Transform(fromBelow, view.Rotation), palm = Vector3.Cross(ahead, handle.Up);
        // Whichever way the handle points, he sees the back of his hand.
        if (Vector3.Dot(palm, view.Forward) < 0) palm = -palm;
        onHandle.SetPose(handle.Position, HandGrip.Make(1, Vector3.Zero, palm, fingers: ahead - handle.Up * Vector3.Dot(ahead, handle.Up)).Turn);
    }

    /// <summary>A wrist turns less far than a cap.</summary>
    void FollowCap()
    {
        if (twisted == null || onCap == null || Stage.Drawing.Camera is not { Transform: var view }) return;
        onCap.SetPose(twisted.Transform.Position, Quaternion.CreateFromAxisAngle(Vector3.UnitY, (view.WorldAngles.Y + twisted.angle * OfWrist) * MathF.PI / 180));
    }

    void ComeFromBesideWork(float seconds)
    {
        float before = besideWork;
        besideWork = float.Lerp(besideWork, isBesideWork ? 1 : 0, 1 - MathF.Exp(-GrowsFast * seconds));
        if (!isBesideWork && besideWork < BarelyGrown) besideWork = 0;
        isBesideWork = false;
        if (besideWork == 0 && before == 0 || Stage.Drawing.Camera is not { Transform: var view }) return;
        LeftArm.LocalScale = new Vector3(MathF.Max(1 - besideWork, Folded));
        Vector3 toEyes = Vector3.Normalize(view.Position - handIkRight.Position);
        Transform.Position += besideWork * ToShoulder(Outstretched * FromBelow * (toEyes + Vector3.Transform(lowerRight, view.Rotation)));
    }

    /// <summary>How far he has to move for his shoulder to be there, seen from his right hand, in lengths of his arm.</summary>
    Vector3 ToShoulder(Vector3 way) => handIkRight.Position + way * ArmLength - RightForearm.Parent!.Transform.Position;

    float ArmLength => Vector3.Distance(RightForearm.Parent!.Transform.Position, RightForearm.Transform.Position) + Vector3.Distance(RightForearm.Transform.Position, chainIkRight.Transform.Position);

    SceneObject RightForearm => chainIkRight.Object.Parent!;

    Transform LeftArm => chainIkLeft.Object.Parent!.Parent!.Transform;

    public void LateFrame(float seconds)
    {
        ReachOut(seconds);
        // It has swung on since.
        FollowHandle();
        // From elsewhere they would hang in the air, and on the way to his seat they would hold a steering wheel that is not there yet.
        handsMesh.Enabled = isShown && world is not { player.state.flags.isAnimating: true } && (IsWatchedFromNear || besideWork > 0 || Stage.Drawing.Camera is not { } camera
            || Vector3.Distance(camera.Transform.Position, eyes.Position) < EyeRoom * grown && (world is not { player: { state.flags.IsInCar: false } player } || player.camera.SeesAsEyesDo));
    }

    /// <summary>Whose face he has chosen, his arms are.</summary>
    protected override void OnStarted()
    {
        if (world is { avatarsDb: { } faces, Data.gpd: { } player }) handsMesh.Change(Skin).Color = faces.SkinOf(player.avatarIndex);
    }

    protected override void OnCreated()
    {
        (animator, upright) = (Object.Get<Animator>()!, Transform.LocalPosition);
        eyesAbove = Transform.PointToLocal(eyes.Position);
        handsMesh = Object.GetInTree<MeshView>()!;
        (handsMesh.IsOwn, handsMesh.CastsShadow) = (true, false); // arms without a body
        animator.SetWeight(LeftHand, 0);
        animator.SetWeight(RightHand, 0);
        animator.Happened += what =>
        {
            if (what == "hit") AnimEventHit();
        };
    }

    void OverrideIdle(string idle)
    {
        ExitCurrentIdleOverride();
        animator.Set(_currentIdleBool = idle, true);
    }

    void PlayWithBothHands(string state, float fade)
    {
        (targetLayerWeightLeft, targetLayerWeightRight) = (0, 0);
        animator.CrossFade(state, fade, Body);
    }

    void PlayTool(string state)
    {
        targetLayerWeightLeft = 1;
        animator.CrossFade(state, GrabFade, LeftHand, ToolStart);
    }

    void Wear(HandsMeshSkin? skin)
    {
        if (skin == null) return;
        handsMesh.Mesh = skin.mesh.Mesh;
        handsMesh.Materials = skin.material == null ? [] : [skin.material];
    }

    /// <summary>From where the hand is now.</summary>
    static void Lay(Transform target, Reach chain, Transform inHand, Transform place, HandGrip grip, float seconds = TakeHold)
    {
        (Vector3 wrist, Quaternion turn) = grip.WristFor(inHand);
        Lay(target, chain, place, wrist, turn, seconds);
    }

    /// <summary>Where it lies when he drives, before the wheel has come into his hands.</summary>
    static void LayOnRim(Transform target, Reach chain, Transform onRim, MainCarPart wheel, Transform place)
    {
        HeldCarPart held = wheel.heldPart;
        Quaternion turn = Angles.ToRotation(held.heldAngles);
        Vector3 at = wheel.Transform.PointToLocal(onRim.Position) * held.heldScale;
        Lay(target, chain, place, held.heldPosition + Vector3.Transform(at, turn), turn * Quaternion.Conjugate(wheel.Transform.Rotation) * onRim.Rotation);
    }

    static void Lay(Transform target, Reach chain, Transform place, Vector3 position, Quaternion turn, float seconds = TakeHold)
    {
        Transform hand = chain.Transform;
        target.SetPose(hand.Position, hand.Rotation);
        target.Object.SetParent(place.Object);
        chain.Enabled = true;
        target.MoveLocallyTo(position, seconds);
        target.TurnLocallyTo(Angles.Of(turn), seconds);
    }

    void Follow(Transform hand, Transform place)
    {
        hand.Object.SetParent(place.Object);
        hand.MoveLocallyTo(Vector3.Zero, handIkMoveTime);
        hand.TurnLocallyTo(Vector3.Zero, handIkMoveTime);
    }

    static float Towards(float from, float to, float up, float down) => to > from ? MathF.Min(from + up, to) : MathF.Max(from - down, to);
}

/// <summary>Other sleeves, on the same joints.</summary>
[Authored]
public sealed class HandsMeshSkin
{
    public MeshView mesh = null!;
    public Material? material;
}
