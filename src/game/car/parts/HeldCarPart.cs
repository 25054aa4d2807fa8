namespace Kestrum;

/// <summary>
/// The weight of a part: loose it falls and can be thrown, held it hangs in the hands and touches nothing, installed it has
/// no body and moves with the car. It remembers where the part belongs.
/// </summary>
[Authored]
public sealed class HeldCarPart
{
    const float BreakOffForceOffset = 0.25f;
    const float FlightsPerSecond = 2.5f;
    internal const float PushSeconds = 0.22f;
    const float TrembleSeconds = 0.45f, TremblesASecond = 11;

    Action? findGrip;
    double broughtUntil;

    /// <summary>Seen from the eyes of whoever carries it.</summary>
    public Vector3 heldPosition
    {
        get
        {
            FindGrip();
            return field;
        }
        set;
    }

    /// <summary>What the hands do meanwhile.</summary>
    public string holdAnimation = "Hold Part";

    /// <summary>In degrees.</summary>
    public Vector3 heldAngles
    {
        get
        {
            FindGrip();
            return field;
        }
        set;
    }

    public float heldScale
    {
        get
        {
            FindGrip();
            return field;
        }
        set;
    } = 1;

    /// <summary>In its own space: a tank is held by its body, and its hose hangs down. Null where hands may lie anywhere.</summary>
    public Bounds? grip;
    public EHeldPartAnimType animType;

    [NotAuthored] public float normalScale = 1;
    [NotAuthored] public Transform? installedParent;
    [NotAuthored] public Vector3 installedPosition;
    [NotAuthored] public Quaternion installedRotation = Quaternion.Identity;
    [NotAuthored] public MainCarPart carPart = null!;
    [NotAuthored] public Body? rb;

    /// <summary>How much of the last stretch is left, while it waits there for another push.</summary>
    [NotAuthored] public float WaitsAt { get; set; }

    /// <summary>It is on its way from the hands to where its last stretch begins.</summary>
    public bool IsBrought => carPart.Stage.Clock.Seconds < broughtUntil;

    /// <summary>What sticks out of it, and is only in the way while it is loose.</summary>
    [NotAuthored] public Collider? lyingOn;

    Transform Part => carPart.Transform;

    /// <summary>Once somebody takes it, since most parts stay on their cars.</summary>
    public void FindGripLater(Action find) => findGrip = find;

    /// <summary>The part must sit where it belongs at this moment.</summary>
    public void InitAndSaveInstalledPosition(MainCarPart myPart)
    {
        carPart = myPart;
        installedParent = Part.Object.Parent?.Transform;
        (installedPosition, installedRotation) = (Part.LocalPosition, Part.LocalRotation);
        normalScale = Part.LocalScale.X;
    }

    /// <summary>For a spare part, which belongs where the other one does.</summary>
    public void InitAsCopy(MainCarPart myPart, HeldCarPart other)
    {
        carPart = myPart;
        (installedParent, installedPosition, installedRotation, normalScale) = (other.installedParent, other.installedPosition, other.installedRotation, other.normalScale);
    }

    /// <summary>Moves it to where the player wanted it.</summary>
    public void ApplyLocalOffset(CustomPositionPartData positionData)
    {
        if (MathF.Abs(positionData.scale - normalScale) > 1e-6f * MathF.Max(positionData.scale, normalScale)) normalScale = positionData.scale;
        Part.LocalScale = new Vector3(normalScale);
        Part.SetLocalPose(positionData.position, Angles.ToRotation(positionData.rotation));
    }

    public void SetNewSocketAndReparent(Transform socket)
    {
        (installedParent, installedPosition, installedRotation) = (socket, default, Quaternion.Identity);
        if (carPart.Flags.IsInstalled) SetInstalledPositionFor(Part);
        else Part.Object.SetParent(null);
    }

    public void SetInstalledPositionFor(Transform target)
    {
        if (installedParent == null || !installedParent.Object.IsAlive()) return;
        target.Object.SetParent(installedParent.Object, keepWorldPose: false);
        target.LocalScale = new Vector3(normalScale);
        target.SetLocalPose(installedPosition, installedRotation);
    }

    public Vector3 GetWorldInstalledPosition() => installedParent?.PointToWorld(installedPosition) ?? installedPosition;
    public Quaternion GetWorldInstalledRotation() => installedParent == null ? Quaternion.Identity : installedParent.Rotation * installedRotation;

    /// <summary>What to aim at to see where the part goes.</summary>
    public Vector3 GetWorldInstalledAimPosition()
    {
        if (carPart.VisualCenter is not { } center || center == Part || installedParent == null) return GetWorldInstalledPosition();
        return installedParent.PointToWorld(installedPosition + Vector3.Transform(center.LocalPosition, installedRotation));
    }

    /// <summary>Loose: it falls, rolls and is in the way.</summary>
    public void SwitchPhysicsDetached()
    {
        SwitchCollidersState(true);
        lyingOn?.Enabled = true;
        rb ??= Part.Object.Add(new Body { Mass = carPart.weight });
        // With grip it would hang in the air between a post of the lift and the tool trolley.
        (rb.Mass, rb.GripOnWalls, rb.Interpolates, rb.Motion) = (carPart.weight, 0, true, Motion.Dynamic);
        Part.Object.GetOrAdd<FloorShade>().Begin();
    }

    public void SwitchPhysicsInstalled()
    {
        RemoveBody();
        Part.Object.SetParent(null);
        SetCollidersForInstalled();
    }

    public void SwitchCollidersState(bool on) => carPart.ToggleColliders(on);
    public void SetCollidersForInstalled() => SwitchCollidersState(true);
    public void DisableColliders() => SwitchCollidersState(false);

    /// <summary>For doors and controls that are used from inside the car.</summary>
    public void SetInteractableKinematic()
    {
        RemoveBody();
        SwitchCollidersState(true);
    }

    public void Kinematic()
    {
        if (rb != null) rb.Motion = Motion.Kinematic;
    }

    public void SetLayer(Layer layer)
    {
        Part.Object.Layer = layer;
        // The wrench finds bolts by theirs.
        foreach (SceneObject child in Part.Object.Children)
            if (child.Layer != Layer.Bolt)
                child.Layer = layer;
    }

    public void SetInstalledPosAndPhysics()
    {
        SwitchPhysicsInstalled();
        SetInstalledPositionFor(Part);
    }

    /// <summary>Ready to be flown in by somebody else.</summary>
    public void PrepareForInstall() => SwitchPhysicsInstalled();

    public void PlaceAsDetached(Vector3 worldPosition, Quaternion worldRotation)
    {
        Part.Object.SetParent(null);
        WarpTo(worldPosition, worldRotation);
        SwitchPhysicsDetached();
        (rb!.Velocity, rb.TurningVelocity) = (default, default);
    }

    /// <summary>Onto something that carries it for a while, such as the wheel balancer.</summary>
    public void PlaceAt(Transform point)
    {
        SwitchPhysicsInstalled();
        Part.Object.SetParent(point.Object, keepWorldPose: false);
        Part.SetLocalPose(default, Quaternion.Identity);
        Part.LocalScale = new Vector3(normalScale);
    }

    public void Throw(Vector3 force)
    {
        Part.Object.SetParent(null);
        Part.LocalScale = new Vector3(normalScale);
        SwitchPhysicsDetached();
        rb!.AddForce(force, ForceKind.VelocityChange);
        rb.AddTorque(new Vector3(force.Z, 0, -force.X), ForceKind.VelocityChange);
    }

    public void BreakOff(Vector3 position, Quaternion rotation, Vector3 force)
    {
        SetLayer(Layer.BrokenPart);
        Part.SetPose(position + force * BreakOffForceOffset, rotation);
        Part.Object.Active = true;
        SwitchPhysicsDetached();
        rb!.Velocity = force;
    }

    public void WarpTo(Vector3 worldPosition, Quaternion worldRotation)
    {
        if (rb == null) Part.SetPose(worldPosition, worldRotation);
        else rb.Warp(worldPosition, worldRotation);
    }

    public void WarpToWithPhysics(Transform point)
    {
        Part.Object.SetParent(null);
        WarpTo(point.Position, point.Rotation);
        SwitchPhysicsDetached();
    }

    /// <summary>Into somebody's hands, in 0.4 seconds.</summary>
    public IEnumerator<Wait> PickUpAnimated(Transform eyes)
    {
        RemoveBody();
        DisableColliders();
        yield return Wait.Frame;

        Quaternion grip = Angles.ToRotation(heldAngles);
        (Vector3 lay, Quaternion turned) = (Part.Position, Part.Rotation);
        for (float t = 0; t < 1;)
        {
            t += carPart.Stage.Clock.FrameSeconds * FlightsPerSecond;
            float share = Ease.InOutSine.At(Math.Min(t, 1));
            Part.SetPose(Vector3.Lerp(lay, eyes.PointToWorld(heldPosition), share), Quaternion.Slerp(turned, eyes.Rotation * grip, share));
            Part.LocalScale = new Vector3(1 + (heldScale - 1) * Math.Min(3 * t, 1));
            yield return Wait.Frame;
        }
        Part.Object.SetParent(eyes.Object);
        Part.SetLocalPose(heldPosition, grip);
        DisableColliders();
        rb ??= Part.Object.Add(new Body { Mass = carPart.weight, Motion = Motion.Kinematic, Interpolates = false });
    }

    /// <summary>From wherever it is to its place on the car, the way that its kind goes in.</summary>
    public IEnumerator<Wait> InstallAnimated(PartFit fit)
    {
        SwitchPhysicsInstalled();
        float start = Part.LocalScale.X * 0.8f, end = (installedParent?.WorldScale.X ?? 1) * normalScale;
        (Vector3 place, Quaternion turn, int side) = (Part.Position, Part.Rotation, Side);
        Part.LocalScale = new Vector3(start);
        broughtUntil = carPart.Stage.Clock.Seconds + fit.seconds * fit.brought;
        for (float spent = 0; spent < fit.seconds;)
        {
            spent += carPart.Stage.Clock.FrameSeconds;
            float share = Math.Min(spent / fit.seconds, 1), brought = Ease.InOutSine.At(Math.Min(share / fit.brought, 1));
            float left = MathF.Max(1 - fit.ease.At(Math.Max((share - fit.brought) / (1 - fit.brought), 0)), WaitsAt);
            Vector3 offset = fit.Offset(left, side);
            Part.LocalScale = new Vector3(float.Lerp(start, end, brought));
            Part.SetPose(
                Vector3.Lerp(place, GetWorldInstalledPosition() + (installedParent?.DirectionToWorld(offset) ?? offset), brought),
                Quaternion.Slerp(turn, GetWorldInstalledRotation() * carPart.Ajar(fit.ajar * left) * fit.Turn(left, side), brought));
            yield return Wait.Frame;
        }
        SetInstalledPositionFor(Part);
        if (WaitsAt > 0) PlaceBefore(fit, WaitsAt);
        if (fit.trembles == Vector3.Zero || WaitsAt > 0) yield break;

        for (float t = 0; t < TrembleSeconds; t += carPart.Stage.Clock.FrameSeconds)
        {
            float calm = 1 - t / TrembleSeconds;
            Part.LocalRotation = installedRotation * fit.Tremble(calm * calm * MathF.Cos(t * TremblesASecond * MathF.Tau), side);
            yield return Wait.Frame;
        }
        Part.LocalRotation = installedRotation;
    }

    /// <summary>The rest of its way, from where it has been waiting.</summary>
    public IEnumerator<Wait> PushHome(PartFit fit)
    {
        float from = WaitsAt;
        WaitsAt = 0;
        for (float spent = 0; spent < PushSeconds; spent += carPart.Stage.Clock.FrameSeconds)
        {
            PlaceBefore(fit, from * (1 - Ease.InQuad.At(spent / PushSeconds)));
            yield return Wait.Frame;
        }
        SetInstalledPositionFor(Part);
    }

    void PlaceBefore(PartFit fit, float left) =>
        Part.SetLocalPose(installedPosition + fit.Offset(left, Side), installedRotation * carPart.Ajar(fit.ajar * left) * fit.Turn(left, Side));

    /// <summary>Of the car: -1 is left, 1 is right. What lies in the middle is put in from the left.</summary>
    int Side => carPart.PlaceID is [.., ' ' or 'f' or 'r', 'r'] ? 1 : -1;

    void FindGrip()
    {
        Action? find = findGrip;
        findGrip = null;
        find?.Invoke();
    }

    void RemoveBody()
    {
        lyingOn?.Enabled = false;
        rb?.DestroyNow();
        rb = null;
    }
}
