namespace Kestrum;

/// <summary>
/// One wheel of a car. During a step it collects what axle and aids ask of it, and hands it to the physics once, after
/// the cuts of ABS, ESP and TCS.
/// </summary>
[Needs<Wheel>]
public sealed partial class Quorv_WheelCollider : Component
{
    const float SlipFollows = 10;
    const float InnerLock = 25.906507f, OuterLock = 20.695452f, LockScale = 2.55f * MathF.PI / 180;
    const float BurstPush = 25;
    const float LostFor = 20; // seconds; then it vanishes from the road
    const float BareStrip = 1; // metres at either side of the world's axes, where scenes have no roads and tyres leave nothing
    const float StillMarks = 0.7f; // of the slip that begins a mark: it would break into pieces otherwise

    /// <summary>Where on the car it sits, such as "wheel fl".</summary>
    [MainField] public string placeId = "";

    [NotAuthored] public Quorv_Axle? connectedAxle;
    [NotAuthored] public WheelGround? wheelHit;
    [NotAuthored] public bool isGrounded, isSkidding;

    /// <summary>The ground's place in <see cref="Quorv_GroundMaterials"/>.</summary>
    [NotAuthored] public int groundIndex;

    /// <summary>Where its trail of marks has got to; -1 is none.</summary>
    [NotAuthored] public int lastSkidmark = -1;
    public bool drawSkid = true;

    [NotAuthored] public float motorTorque, brakeTorque, handbrakeInput;
    [NotAuthored] public float cutTractionESP, cutTractionTCS, cutBrakeABS;
    [NotAuthored] public float totalSlip, wheelSlipAmountSideways, wheelSlipAmountForward;

    /// <summary>How much harder the ground pushed than a step before: a bump.</summary>
    [NotAuthored] public float bumpForce;
    [NotAuthored] public float oldForce;

    [NotAuthored] public SlipCurve forwardFrictionCurve, sidewaysFrictionCurve;
    [NotAuthored] public SlipCurve forwardFrictionCurve_Def, sidewaysFrictionCurve_Def;

    /// <summary>How good its rubber is; 1 is usual.</summary>
    [NotAuthored] public float tyreGrip = 1;

    [NotAuthored] public bool deflated;
    public float deflatedRadiusMultiplier = 0.8f;
    public float deflatedStiffnessMultiplier = 0.5f;
    [NotAuthored] public float defRadius = -1;

    /// <summary>Lets go the more, the more the car slides.</summary>
    public bool driftMode;
    public float minForwardStiffnessForDrift = 0.95f, maxForwardStiffnessForDrift = 1;
    public float minSidewaysStiffnessForDrift = 0.5f, maxSidewaysStiffnessForDrift = 1;
    [NotAuthored] public float sqrVel;

    /// <summary>By the degrees that it leans: a little helps in bends, much leaves only the edge of the tyre on the road.</summary>
    static readonly Curve gripInBends = Curve.Through((0, 1), (3, 1.05f), (7, 1), (20, 0.72f)), gripAhead = Curve.Through((0, 1), (4, 0.98f), (20, 0.75f));

    /// <summary>By how much the car looks up, and by its speed in km/h: how far loose ground holds like a road, so that whoever comes home over a bank gets up there. What is steeper stays a border, and nobody is any faster in a race.</summary>
    static readonly Curve climbs = Curve.Through((0.05f, 0), (0.1f, 1), (0.3f, 1), (0.4f, 0)), strolls = Curve.Through((20, 1), (35, 0));

    Wheel? wheel;
    Quorv_GroundMaterials? grounds;
    bool wasAligned;
    SceneObject? lost;

    public Quorv_CarController? CarController { get; private set; }
    public Wheel WheelCollider => wheel ??= Object.Get<Wheel>()!;
    public GroundMaterialFrictions Ground => (grounds ??= Quorv_GroundMaterials.Instance).frictions[groundIndex];

    /// <summary>How far the suspension hangs out, from 0 to 1.</summary>
    public float Travel => !WheelCollider.IsGrounded ? 1 : WheelCollider.Drop / MathF.Max(WheelCollider.Travel, 0.01f);

    public void Init(Quorv_CarController car)
    {
        Object.Layer = Layer.Wheel;
        CarController = car;
        if (Quorv_Settings.Instance.useFixedWheelColliders) WheelCollider.Mass = car.RB.Mass / 12.5f;
        if (!wasAligned) AlignWheel();
        wasAligned = true;
        forwardFrictionCurve = forwardFrictionCurve_Def = WheelCollider.ForwardGrip;
        sidewaysFrictionCurve = sidewaysFrictionCurve_Def = WheelCollider.SidewaysGrip;
    }

    protected override void OnEnabled()
    {
        motorTorque = brakeTorque = handbrakeInput = wheelRotation = oldForce = 0;
        cutTractionESP = cutTractionTCS = cutBrakeABS = 0;
        totalSlip = wheelSlipAmountSideways = wheelSlipAmountForward = 0;
        lastSkidmark = -1;
    }

    public void AddMotorTorque(float torque) { if (IsOn) motorTorque += torque; }
    public void SetMotorTorque(float value) { if (IsOn) motorTorque = value; }
    public void ForceMotorTorque(float value) { if (IsOn) motorTorque = WheelCollider.MotorTorque = value; }
    public void AddBrakeTorque(float torque) { if (IsOn) brakeTorque += torque; }
    public void SetBrakeTorque(float value) => ForceBrakeTorque(value);
    public void ForceBrakeTorque(float value) { if (IsOn) brakeTorque = WheelCollider.BrakeTorque = value; }

    public void AddHandbrakeTorque(float torque)
    {
        if (!IsOn) return;
        brakeTorque += torque;
        handbrakeInput += Math.Clamp(torque / 1000, 0, 1);
    }

    public void CutTractionESP(float value) { if (IsOn) cutTractionESP = value; }
    public void CutTractionTCS(float value) { if (IsOn) cutTractionTCS = value; }
    public void CutBrakeABS(float value) { if (IsOn) cutBrakeABS = value; }

    /// <summary>The wheel on the inside of a bend turns further, as its circle is smaller.</summary>
    public void ApplySteering(float angle)
    {
        if (!IsOn) return;
        bool isInside = angle > 0 == Transform.LocalPosition.X >= 0;
        WheelCollider.SteerAngle = angle * LockScale * (isInside ? InnerLock : OuterLock);
    }

    public void SetFrictionCurvesForward(float extremumSlip, float extremumValue, float asymptoteSlip, float asymptoteValue) =>
        forwardFrictionCurve = forwardFrictionCurve_Def = new SlipCurve(extremumSlip, extremumValue, asymptoteSlip, asymptoteValue, 0);

    public void SetFrictionCurvesSideways(float extremumSlip, float extremumValue, float asymptoteSlip, float asymptoteValue) =>
        sidewaysFrictionCurve = sidewaysFrictionCurve_Def = new SlipCurve(extremumSlip, extremumValue, asymptoteSlip, asymptoteValue, 0);

    public void ResetFrictionCurvesToDefault()
    {
        WheelCollider.ForwardGrip = forwardFrictionCurve = forwardFrictionCurve_Def;
        WheelCollider.SidewaysGrip = sidewaysFrictionCurve = sidewaysFrictionCurve_Def;
    }

    public void Deflate()
    {
        if (!IsOn || deflated) return;
        deflated = true;
        if (defRadius < 0) defRadius = WheelCollider.Radius;
        WheelCollider.Radius = deflatedRadiusMultiplier * defRadius;
        CarController!.RB.AddForceAt(Transform.Right * ((Random.Shared.NextSingle() * 2 - 1) * BurstPush), Transform.Position, ForceKind.Acceleration);
        CarController.OnWheelDeflated();
    }

    public void Inflate()
    {
        if (!IsOn || !deflated) return;
        deflated = false;
        if (defRadius >= 0) WheelCollider.Radius = defRadius;
        CarController!.OnWheelInflated();
    }

    /// <summary>The wheel rolls away, and this corner of the car drops on the road.</summary>
    public void Detach()
    {
        if (!IsOn || !wheelModel.IsAlive()) return;
        lost = ThrownPart.Throw(CarController!, wheelModel, CarController!.RB.Velocity + CarController.Transform.Up, Transform.Right * (WheelCollider.Rpm * MathF.PI / 30), LostFor);
        WheelCollider.Enabled = false;
    }

    /// <summary>Undoes <see cref="Detach"/>.</summary>
    public void Attach()
    {
        if (!lost.IsAlive()) return;
        lost.Destroy();
        wheelModel?.Active = WheelCollider.Enabled = true;
    }

    public void ToggleState(bool active) => WheelCollider.Enabled = Enabled = active;

    internal void Step(Quorv_CarController car, float seconds)
    {
        if (!IsOn) return;
        WheelCollider.MotorTorque = TakeMotorTorque();
        WheelCollider.BrakeTorque = TakeBrakeTorque();
        wheelHit = WheelCollider.Ground;
        isGrounded = wheelHit != null;
        groundIndex = wheelHit is { } hit ? Quorv_SceneManager.Instance.GroundAt(hit.Collider, hit.Point) : 0;
        UseFriction(car, seconds);
        LeaveMark(car, seconds);
    }

    bool IsOn => WheelCollider.Enabled;

    float TakeMotorTorque()
    {
        float wanted = motorTorque, torque = wanted;
        if (cutTractionESP != 0) torque = MathF.Max(torque - MathF.Max(0, torque * cutTractionESP * MathF.Abs(wheelSlipAmountSideways)), 0);
        if (cutTractionTCS != 0)
        {
            float share = MathF.Abs(wheelSlipAmountForward) * cutTractionTCS;
            torque = WheelCollider.Rpm >= 0
                ? MathF.Max(torque - MathF.Max(0, torque * share), 0)
                : MathF.Min(torque + MathF.Max(0, -torque * share), 0);
        }
        motorTorque = cutTractionESP = cutTractionTCS = 0;
        return wanted >= -1 ? MathF.Max(torque, 0) : MathF.Min(torque, 0);
    }

    float TakeBrakeTorque()
    {
        float torque = brakeTorque - MathF.Max(0, brakeTorque * cutBrakeABS);
        brakeTorque = cutBrakeABS = 0;
        return MathF.Max(torque, 0);
    }

    void UseFriction(Quorv_CarController car, float seconds)
    {
        float forward = wheelHit?.ForwardSlip ?? 0, sideways = wheelHit?.SidewaysSlip ?? 0, force = wheelHit?.Force ?? 0;
        wheelSlipAmountForward = Smooth.Ease(wheelSlipAmountForward, forward, SlipFollows, seconds);
        wheelSlipAmountSideways = Smooth.Ease(wheelSlipAmountSideways, sideways, SlipFollows, seconds);
        totalSlip = Smooth.Ease(totalSlip, (MathF.Abs(forward) + MathF.Abs(sideways)) * 0.5f, SlipFollows, seconds);
        (bumpForce, oldForce) = (force - oldForce, force);

        GroundMaterialFrictions ground = Ground;
        isSkidding = totalSlip >= ground.slip && !car.IsTurnedAway;
        float rubber = deflated ? tyreGrip * deflatedStiffnessMultiplier : tyreGrip;
        float lean = MathF.Abs(camber);
        float bites = climbs.Evaluate(car.Transform.Forward.Y * car.direction) * strolls.Evaluate(MathF.Abs(car.speed));
        forwardFrictionCurve.Stiffness = float.Lerp(ground.forwardStiffness, 1, bites) * rubber * gripAhead.Evaluate(lean);
        sidewaysFrictionCurve.Stiffness = gripInBends.Evaluate(lean) * (connectedAxle?.tractionHelpedSidewaysStiffness ?? 1) * ground.sidewaysStiffness * (1 - handbrakeInput / 5) * rubber;
        handbrakeInput = 0;
        if (driftMode) Drift(car, seconds);

        WheelCollider.ForwardGrip = forwardFrictionCurve;
        WheelCollider.SidewaysGrip = sidewaysFrictionCurve;
        WheelCollider.SpinDamping = ground.damp;
    }

    void LeaveMark(Quorv_CarController car, float seconds)
    {
        int last = lastSkidmark;
        lastSkidmark = -1;
        bool goesOn = last >= 0 && !car.IsTurnedAway && totalSlip >= Ground.slip * StillMarks;
        if (!drawSkid || !isSkidding && !goesOn || MathF.Abs(car.speed) <= 0.1f || wheelHit is not { } hit) return;
        Vector3 place = hit.Point + car.RB.Velocity * seconds;
        if (MathF.Abs(place.X) > BareStrip && MathF.Abs(place.Z) > BareStrip)
            lastSkidmark = Quorv_SkidmarksManager.Instance.AddSkidMark(place, hit.Normal, MathF.Max(totalSlip - Ground.slip, 0), width, last, groundIndex);
    }

    void Drift(Quorv_CarController car, float seconds)
    {
        float across = Transform.DirectionToLocal(car.RB.Velocity).X;
        sqrVel = Smooth.Ease(sqrVel, across * across / 50, SlipFollows, seconds);
        if (wheelHit is { ForwardSlip: > 0 and var spin }) sqrVel += spin;

        float least = Transform.LocalPosition.Z < 0 ? minForwardStiffnessForDrift : minForwardStiffnessForDrift / 2;
        forwardFrictionCurve.ExtremumValue = Math.Clamp(forwardFrictionCurve_Def.ExtremumValue - sqrVel, least, maxForwardStiffnessForDrift);
        forwardFrictionCurve.AsymptoteValue = Math.Clamp(forwardFrictionCurve_Def.AsymptoteValue - sqrVel, least, maxForwardStiffnessForDrift);
        sidewaysFrictionCurve.ExtremumValue = Math.Clamp(sidewaysFrictionCurve_Def.ExtremumValue - sqrVel, minSidewaysStiffnessForDrift, maxSidewaysStiffnessForDrift);
        sidewaysFrictionCurve.AsymptoteValue = Math.Clamp(sidewaysFrictionCurve_Def.AsymptoteValue - sqrVel, minSidewaysStiffnessForDrift, maxSidewaysStiffnessForDrift);
    }
}
