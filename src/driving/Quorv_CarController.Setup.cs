/*
 * Finds a car's parts, hands each of them the car, and switches the whole on or off. Init does it
 * in full: fields reset, parts fetched, axles sorted, preset applied, then the car is enabled and
 * announced. OnCreated calls it unless autoInit is off; others may come first through
 * InitQuorvIfNot. InitDeactivate fetches the parts but leaves didInit alone, and without that flag
 * neither physics steps nor contacts do anything. Being announced and being disabled are a pair,
 * tied by isAnnounced, which keeps events and subscription balanced.
 */
namespace Kestrum;

/// <summary>How a car comes to life, is parked and is driven again.</summary>
public sealed partial class Quorv_CarController
{
    const float GripOnWalls = 0.3f; // a scratch must not end a race

    bool isAnnounced;

    /// <summary>The car's parts may hang elsewhere than below it; they are looked for there too.</summary>
    public void Init(SceneObject? otherRoot, bool enabledComponents)
    {
        ResetToZero();
        // Set before Enabled below, because OnEnabled announces only a car that has this flag.
        didInit = true;
        RB.GripOnWalls = GripOnWalls;
        FetchComponents(otherRoot, enabledComponents);
        FindAxles();
        CheckBehavior(); // at once, so that the car's stats, which come after this, have the last word
        Enabled = enabledComponents;
        // If enabling has already announced the car through OnEnabled, this second call does
        // nothing.
        if (IsRunning) Announce();
    }

    public void InitQuorvIfNot(SceneObject? otherRoot, bool activateAll)
    {
        // A second call changes nothing, even with another activateAll.
        if (didInit) return;
        autoInit = false;
        Init(otherRoot, activateAll);
    }

    /// <summary>For cars that are only looked at.</summary>
    public void InitDeactivate(SceneObject? otherRoot)
    {
        // Since didInit is not set here, OnCreated would otherwise still bring the whole car to
        // life.
        autoInit = false;
        Enabled = false;
        ResetToZero();
        FetchComponents(otherRoot, false);
    }

    /// <summary>Switches all that drives on or off.</summary>
    public void SetAllComponentsActive(bool active, bool aiActive)
    {
        AxleManager?.TurnOn(active);
        Turn(Differential, active);
        Turn(Gearbox, active);
        Turn(Clutch, active);
        Turn(Engine, active);
        Turn(Stability, active);
        Turn(AeroDynamics, active);
        Turn(Inputs, active);
        Turn(Particles, active);
        Turn(Damage, active);
        Turn(Audio, active);
        Turn(EngineSounds, active);
        if (!active) Audio?.DisableAllSounds();
        Lights?.TurnOn(active);
        OtherAddonsManager?.TurnOn(active);
        Enabled = active;
        // So a parked car does not go on showing its last speed and revs. Switching on needs no
        // reset: the next physics step fills the fields anew.
        if (!active) ResetToZero();
    }

    /// <summary>
    /// Clears only the car's own copies. An engine that still runs puts its revs and flags back
    /// here with the next physics step.
    /// </summary>
    public void ResetToZero()
    {
        SetAllNumericalToZero();
        ResetAllProcessFlags();
    }

    public void ResetAllProcessFlags() => engineStarting = engineRunning = shiftingNow = reversingNow = false;

    public void SetAllNumericalToZero()
    {
        // These rest at 1 and not 0, because others multiply and divide by them: GentleFoot
        // divides by a product of two of these ratios.
        differentialRatio = currentGearRatio = lastGearRatio = direction = 1;
        currentGear = 0;
        engineRPM = speed = wheelRPM2Speed = maximumSpeed = tractionWheelRPM2EngineRPM = targetWheelSpeedForCurrentGear = 0;
        producedEngineTorque = producedGearboxTorque = producedDifferentialTorque = steerAngle = 0;
        throttleInput_P = brakeInput_P = steerInput_P = handbrakeInput_P = clutchInput_P = nosInput_P = 0;
        fuelInput_V = throttleInput_V = brakeInput_V = steerInput_V = handbrakeInput_V = clutchInput_V = gearInput_V = nosInput_V = 0;
    }

    /// <summary>Sorts the axles by place and task.</summary>
    public void FindAxles()
    {
        // Emptied first, so that sorting again does not list an axle twice.
        poweredAxles.Clear();
        brakedAxles.Clear();
        steeredAxles.Clear();
        handbrakedAxles.Clear();
        FrontAxle = RearAxle = null;
        if (AxleManager == null) return;

        // Such extremes let the first axle measured become both front and rear. With axles at 1.3
        // and then -1.2, the second takes over only the rear.
        float foremost = float.MinValue, rearmost = float.MaxValue;
        foreach (Quorv_Axle axle in AxleManager.Axles)
        {
            if (axle.isPower) poweredAxles.Add(axle);
            if (axle.isBrake) brakedAxles.Add(axle);
            if (axle.isSteer) steeredAxles.Add(axle);
            if (axle.isHandbrake) handbrakedAxles.Add(axle);

            // Such an axle still has its tasks in the lists above, but is neither front nor rear.
            if (AxleManager.Axles.Count < 2 || axle.leftWheelCollider == null) continue;
            // Measured in the car's own space, so it does not matter which way the car faces or
            // where the axle hangs in the tree.
            float place = Transform.PointToLocal(axle.leftWheelCollider.Transform.Position).Z;
            if (place >= foremost) (foremost, FrontAxle) = (place, axle);
            if (place <= rearmost) (rearmost, RearAxle) = (place, axle);
        }
    }

    protected override void OnCreated()
    {
        if (autoInit && !didInit) Init(Object, true);
    }

    protected override void OnEnabled()
    {
        if (didInit) Announce();
    }

    protected override void OnDisabled()
    {
        // A car nobody has heard of is not reported as gone either.
        if (!isAnnounced) return;
        isAnnounced = false;
        // The event is static: left subscribed, it would keep hold of this car and go on calling
        // it.
        Quorv_SceneManager.OnBehaviorChanged -= CheckBehavior;
        Quorv_Events.Event_OnQuorvDestroyed(this);
    }

    void Announce()
    {
        if (isAnnounced) return;
        isAnnounced = true;
        _ = Quorv_SceneManager.Instance; // it must be there to hear of this
        Quorv_SceneManager.OnBehaviorChanged += CheckBehavior;
        Quorv_Events.Event_OnQuorvSpawned(this);
    }

    /// <summary>
    /// Works in two passes: every part is looked up before the first Init runs, so a part can
    /// already find the others through the car. A field that is already filled keeps its part.
    /// </summary>
    void FetchComponents(SceneObject? otherRoot, bool enabledThem)
    {
        AxleManager ??= GetFromRoot<Quorv_AxlesManager>(otherRoot);
        Differential ??= GetFromRoot<Quorv_Differential>(otherRoot);
        Gearbox ??= GetFromRoot<Quorv_Gearbox>(otherRoot);
        Clutch ??= GetFromRoot<Quorv_Clutch>(otherRoot);
        Engine ??= GetFromRoot<Quorv_Engine>(otherRoot);
        AeroDynamics ??= GetFromRoot<Quorv_AeroDynamics>(otherRoot);
        Stability ??= GetFromRoot<Quorv_Stability>(otherRoot);
        Inputs ??= GetFromRoot<Quorv_Input>(otherRoot);
        Audio ??= GetFromRoot<Quorv_Audio>(otherRoot);
        Lights ??= GetFromRoot<Quorv_Lights>(otherRoot);
        Damage ??= GetFromRoot<Quorv_Damage>(otherRoot);
        Particles ??= GetFromRoot<Quorv_Particles>(otherRoot);
        OtherAddonsManager ??= GetFromRoot<Quorv_OtherAddons>(otherRoot);
        EngineSounds ??= GetFromRoot<EngineSoundFeed>(otherRoot);

        AxleManager?.Init(this, enabledThem);
        foreach (Quorv_Differential differential in Differentials) differential.Init(this, enabledThem);
        Gearbox?.Init(this, enabledThem);
        Clutch?.Init(this, enabledThem);
        Engine?.Init(this, enabledThem);
        Audio?.Init(this, enabledThem);
        Particles?.Init(this, enabledThem);
        Stability?.Init(this, enabledThem);
        AeroDynamics?.Init(this, enabledThem);
        Damage?.Init(this, enabledThem);
        Lights?.Init(this, enabledThem);
        Inputs?.Init(this, enabledThem);
        OtherAddonsManager?.Init(this, enabledThem);
        EngineSounds?.Init(this, enabledThem);
    }

    /// <summary>
    /// The car's own tree goes first, sleeping objects included; null if neither tree has one.
    /// </summary>
    T? GetFromRoot<T>(SceneObject? otherRoot) where T : Component =>
        Object.GetInTree<T>(includeInactive: true) ?? otherRoot?.GetInTree<T>(includeInactive: true);

    /// <summary>
    /// Runs once in Init and again at each change of preset while the car is announced. With no
    /// preset selected the tuning stays as it is.
    /// </summary>
    void CheckBehavior()
    {
        if (!ineffectiveBehavior) Quorv_Settings.Instance.SelectedBehaviorType?.Apply(this);
    }

    static void Turn(Component? component, bool on)
    {
        if (component != null) component.Enabled = on;
    }
}
