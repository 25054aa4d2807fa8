/*
 * Turns the driver's inputs and the drive torque it receives into torque and steering for two
 * wheels. QuorvUpdate copies the inputs from the car, ReceiveOutput brings the torque, and Step
 * works out steering and brakes, applies the anti-roll bar and passes the rest on through Output.
 * An axle used for burnouts gets its drive and brake from BurnOutOrDrive instead. Init must give
 * it a manager before it can stay enabled.
 */
namespace Kestrum;

/// <summary>Two wheels that share a task: what they get of gas, brakes and steering, and the bar that keeps the car from leaning.</summary>
public sealed partial class Quorv_Axle : Component
{
    const float LaunchSpeed = 40, LaunchMultiplier = 3.5f; // km/h
    const float SteeringPace = 150; // degrees a second

    public Quorv_WheelCollider? leftWheelCollider, rightWheelCollider;

    /// <summary>Newtons for the whole difference in travel between the two wheels.</summary>
    public float antirollForce = 500;

    public bool isPower, isSteer, isBrake, isHandbrake;

    /// <summary>How much stronger the drive is, so that heavy cars get off the mark; <see cref="GentleFoot"/> gives the light ones less.</summary>
    [NotAuthored] public float powerMultiplier = 1;
    public float steerMultiplier = 1;
    public float brakeMultiplier = 1;
    public float handbrakeMultiplier = 1;

    [NotAuthored] public float throttleInput, brakeInput, steerInput, handbrakeInput;

    /// <summary>In degrees, to the right.</summary>
    [NotAuthored] public float steerAngle;
    public float steerSpeed = 1;
    public float maxSteerAngle = 40;

    /// <summary>Of both wheels together, in newton metres.</summary>
    public float maxBrakeTorque = 5000;
    [NotAuthored] public bool isGrounded;

    /// <summary>Lowered by the traction helper, so that the front lets go before the rear does.</summary>
    [NotAuthored] public float tractionHelpedSidewaysStiffness = 1;

    [NotAuthored] public float producedMotorTorqueNM_Left, producedMotorTorqueNM_Right;
    [NotAuthored] public float producedBrakeTorqueNM, producedHandbrakeTorqueNM;

    public Quorv_CarController? CarController { get; private set; }
    public Quorv_AxlesManager? AxleManager { get; private set; }

    public void Init(Quorv_CarController car, Quorv_AxlesManager axleManager, bool active)
    {
        CarController = car;
        // Has to be set before TurnOn below, since OnEnabled switches an axle without a manager
        // off again.
        AxleManager = axleManager;
        Object.SetParent(axleManager.Object, keepWorldPose: false);
        leftWheelCollider?.Init(car);
        rightWheelCollider?.Init(car);
        TurnOn(active);
        ListenToBurnout();
    }

    protected override void OnEnabled()
    {
        if (AxleManager == null)
        {
            Enabled = false;
            return;
        }
        // Joins the list only if it is not there yet, because disabling does not take it out and a
        // second entry would repeat it.
        if (!AxleManager.Axles.Contains(this)) AxleManager.Axles.Add(this);
        // Starts from zero, so that inputs and torques from before the pause do not act on the
        // first step.
        throttleInput = brakeInput = steerInput = handbrakeInput = steerAngle = 0;
        producedMotorTorqueNM_Left = producedMotorTorqueNM_Right = producedBrakeTorqueNM = producedHandbrakeTorqueNM = 0;
        tractionHelpedSidewaysStiffness = 1;
    }

    protected override void OnDisabled()
    {
        if (leftWheelCollider != null) leftWheelCollider.Enabled = false;
        if (rightWheelCollider != null) rightWheelCollider.Enabled = false;
        if (IsBurningOut.Value) IsBurningOut.ChangeTo(false);
        // Comes after the change above, whose listener can start a launch when the brake is not
        // fully pressed; a disabled axle must not keep one.
        launchSeconds = 0;
    }

    public void TurnOn(bool on)
    {
        Enabled = on;
        // The wheels are switched here because OnEnabled does not touch them; only OnDisabled
        // takes them along.
        if (leftWheelCollider != null) leftWheelCollider.Enabled = on;
        if (rightWheelCollider != null) rightWheelCollider.Enabled = on;
    }

    public void ToggleWheelColliders(bool state)
    {
        leftWheelCollider?.ToggleState(state);
        rightWheelCollider?.ToggleState(state);
    }

    /// <summary>
    /// Needs to be called anew before each Step, as Output multiplies these values in place. Left
    /// alone at launch, 100 Nm would become 350 and then 1225.
    /// </summary>
    public void ReceiveOutput(float left, float right) => (producedMotorTorqueNM_Left, producedMotorTorqueNM_Right) = (left, right);

    public void Inputs(Quorv_CarController car) =>
        (throttleInput, brakeInput, steerInput, handbrakeInput) = (car.throttleInput_P, car.brakeInput_P, car.steerInput_P, car.handbrakeInput_P);

    public void QuorvUpdate(Quorv_CarController car)
    {
        CarController = car;
        Inputs(car);
        // One wheel on the ground is enough.
        isGrounded = IsOnGround(leftWheelCollider) || IsOnGround(rightWheelCollider);
        // Asks for gear 1 in each update for as long as the burnout lasts, so no other gear takes
        // its place meanwhile.
        if (IsBurningOut.Value) car.Gearbox!.OverrideGear(1, false);
    }

    internal void Step(Quorv_CarController car, float seconds)
    {
        if (leftWheelCollider != null) leftWheelCollider.connectedAxle = this;
        if (rightWheelCollider != null) rightWheelCollider.connectedAxle = this;
        // Moves towards the wanted angle at a limited pace. With the defaults that is up to 3
        // degrees in a step of 0.02 seconds, so full lock at 40 takes about 0.27 seconds.
        steerAngle = Smooth.Towards(steerAngle, steerInput * maxSteerAngle, seconds * steerSpeed * SteeringPace);
        producedBrakeTorqueNM = brakeInput * maxBrakeTorque;
        producedHandbrakeTorqueNM = maxBrakeTorque * handbrakeInput;
        // Counts in both directions, since the speed is taken without its sign. It has to come
        // before Output, which uses the factor, and it replaces whatever was set before the step.
        powerMultiplier = MathF.Abs(car.speed) <= LaunchSpeed ? LaunchMultiplier : 1;
        HoldLevel(car);
        Output(car);
    }

    static bool IsOnGround(Quorv_WheelCollider? wheel) => wheel is { WheelCollider: { IsRunning: true, IsGrounded: true } };

    /// <summary>The anti-roll bar pushes the higher wheel down and the lower one up.</summary>
    void HoldLevel(Quorv_CarController car)
    {
        // The bar needs both wheels running, as one travel alone gives no difference.
        if (leftWheelCollider is not { WheelCollider.IsRunning: true } left || rightWheelCollider is not { WheelCollider.IsRunning: true } right) return;
        bool leftStands = left.WheelCollider.IsGrounded, rightStands = right.WheelCollider.IsGrounded;
        if (!leftStands && !rightStands) return;

        // With travels of 0.8 on the left and 0.3 on the right, a bar of 500 gives 250 N: the left
        // side is pushed down and the right side up. Equal travel gives nothing.
        float force = (left.Travel - right.Travel) * antirollForce;
        // Only a wheel that stands passes its force on, so a lifted wheel leaves the other one's
        // push without a counterpart.
        if (leftStands) car.RB.AddForceAt(left.Transform.Up * -force, left.Transform.Position);
        if (rightStands) car.RB.AddForceAt(right.Transform.Up * force, right.Transform.Position);
    }

    void Output(Quorv_CarController car)
    {
        producedMotorTorqueNM_Left *= powerMultiplier;
        producedMotorTorqueNM_Right *= powerMultiplier;
        producedBrakeTorqueNM *= brakeMultiplier;
        producedHandbrakeTorqueNM *= handbrakeMultiplier;

        // An axle for burnouts is left out here and at the brake below, because BurnOutOrDrive
        // gives it both; otherwise it would get them twice.
        if (isPower && !isUsedForBurnOut)
        {
            leftWheelCollider?.AddMotorTorque(producedMotorTorqueNM_Left);
            rightWheelCollider?.AddMotorTorque(producedMotorTorqueNM_Right);
        }
        if (isSteer)
        {
            // The multiplier changes only what the wheels get. steerAngle itself stays unscaled
            // for the stability helpers that read it.
            leftWheelCollider?.ApplySteering(steerMultiplier * steerAngle);
            rightWheelCollider?.ApplySteering(steerMultiplier * steerAngle);
        }
        if (isBrake && !isUsedForBurnOut) Brake();
        if (isUsedForBurnOut) BurnOutOrDrive(car);
        // Below 0.2 the lever does nothing, and from the same value on BurnOutOrDrive no longer
        // lets the wheels spin.
        if (isHandbrake && handbrakeInput >= 0.2f)
        {
            leftWheelCollider?.AddHandbrakeTorque(producedHandbrakeTorqueNM * 0.5f);
            rightWheelCollider?.AddHandbrakeTorque(producedHandbrakeTorqueNM * 0.5f);
        }
    }

    void Brake()
    {
        // The torque is meant for both wheels together, so each gets half: 5000 Nm at full brake
        // makes 2500 for each.
        leftWheelCollider?.AddBrakeTorque(producedBrakeTorqueNM * 0.5f);
        rightWheelCollider?.AddBrakeTorque(producedBrakeTorqueNM * 0.5f);
    }
}
