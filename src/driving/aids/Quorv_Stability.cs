/*
 * Corrects the car in each physics step, according to slip, heading and steering. ESP, TCS and ABS
 * compare wheel slip with a threshold, then add brake torque or tell the wheel to cut drive or
 * brake. The helpers work on the body instead, through its velocity, drag or torque, except for
 * the traction helper, which lowers the sideways grip of the front axle. Step runs whatever is
 * switched on, and Init clears the measurements carried from step to step.
 */
namespace Kestrum;

/// <summary>What helps the driver: brakes that do not lock, wheels that do not spin, a car that follows its nose.</summary>
public sealed class Quorv_Stability : Component
{
    public bool ABS = true, ESP = true, TCS = true;
    public bool steeringHelper = true, tractionHelper = true, angularDragHelper, turnHelper;

    public float engageABSThreshold = 0.35f, engageESPThreshold = 0.5f, engageTCSThreshold = 0.35f;
    public float ABSIntensity = 1, ESPIntensity = 1, TCSIntensity = 1;
    [NotAuthored] public bool ABSEngaged, ESPEngaged, TCSEngaged;

    public float steerHelperStrength = 0.1f, tractionHelperStrength = 0.1f, angularDragHelperStrength = 0.1f, turnHelperStrength = 0.1f;

    /// <summary>Point where the car turns to and where its wheels do, for the turn helper; made when they are missing.</summary>
    public SceneObject? velocityDirection, steeringDirection;

    /// <summary>How fast the car turns, in degrees a second.</summary>
    [NotAuthored] public float velocityAngle;

    /// <summary>Of the last step, in degrees.</summary>
    [NotAuthored] public float oldRotation;

    /// <summary>How far the car moves beside its nose, in radians.</summary>
    [NotAuthored] public float angle;
    /// <summary>
    /// In radians a second, unlike velocityAngle, and without the change of sign for driving
    /// backwards.
    /// </summary>
    [NotAuthored] public float angularVelo;

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool enabled)
    {
        CarController = car;
        Enabled = enabled;
        ABSEngaged = ESPEngaged = TCSEngaged = false;
        // With oldRotation at zero, the first FollowNose measures the whole heading as a turn.
        // From 10 degrees on it is dropped there, and the next step measures properly.
        velocityAngle = oldRotation = angle = angularVelo = 0;
    }

    internal void Step(Quorv_CarController car, float seconds)
    {
        if (ESP) BrakeAgainstSlide(car);
        if (TCS) CutSpin(car);
        if (ABS) KeepRolling(car);

        bool isGrounded = car.IsGrounded();
        if (steeringHelper && isGrounded) FollowNose(car);
        if (tractionHelper && isGrounded) SoftenFront(car);
        // At 100 km/h and a strength of 0.1 the drag is 0.1; the clamp ends it at 10.
        if (angularDragHelper) car.RB.TurningDrag = 10 * Math.Clamp(MathF.Abs(car.speed) * angularDragHelperStrength / 1000, 0, 1);
        if (turnHelper && isGrounded) HelpTurn(car, seconds);
    }

    void BrakeAgainstSlide(Quorv_CarController car)
    {
        ESPEngaged = false;
        // Needs both axles with both wheels, since each axle is braked by the slip of the other.
        // Otherwise ESP stays out and its flag stays false.
        if (car.FrontAxle is not { leftWheelCollider: { } frontLeft, rightWheelCollider: { } frontRight } front) return;
        if (car.RearAxle is not { leftWheelCollider: { } rearLeft, rightWheelCollider: { } rearRight } rear) return;
        // The slips keep their signs: 0.3 and 0.3 make 0.6 and pass the threshold of 0.5, while
        // 0.3 and -0.3 cancel out.
        float frontSlip = frontLeft.wheelSlipAmountSideways + frontRight.wheelSlipAmountSideways;
        float rearSlip = rearLeft.wheelSlipAmountSideways + rearRight.wheelSlipAmountSideways;
        bool frontSlides = MathF.Abs(frontSlip) >= engageESPThreshold, rearSlides = MathF.Abs(rearSlip) >= engageESPThreshold;
        ESPEngaged = frontSlides || rearSlides;
        if (frontSlides && front.isBrake) BrakeOneSide(front, rearSlip);
        if (rearSlides && rear.isBrake) BrakeOneSide(rear, frontSlip);
    }

    void BrakeOneSide(Quorv_Axle axle, float slipOfOther)
    {
        // A quarter of the axle's brake torque for each unit of slip, on one wheel only so that
        // the car is turned. With 5000 Nm and a slip of 0.4 the right wheel gets 500 Nm and the
        // left none; at -0.4 it is the other way round.
        float torque = axle.maxBrakeTorque * ESPIntensity * 0.25f;
        axle.leftWheelCollider!.AddBrakeTorque(MathF.Max(-slipOfOther, 0) * torque);
        axle.rightWheelCollider!.AddBrakeTorque(MathF.Max(slipOfOther, 0) * torque);
    }

    void CutSpin(Quorv_CarController car)
    {
        TCSEngaged = false;
        foreach (Quorv_Axle axle in car.poweredAxles)
        {
            CutSpin(axle.leftWheelCollider, car.direction);
            CutSpin(axle.rightWheelCollider, car.direction);
        }
    }

    void CutSpin(Quorv_WheelCollider? wheel, int direction)
    {
        // The direction makes spin count as positive in reverse too: a slip of -0.5 gives 0.5 when
        // driving backwards and is cut, but -0.5 when driving forwards and is left alone.
        if (wheel == null || wheel.wheelSlipAmountForward * direction < engageTCSThreshold) return;
        wheel.CutTractionTCS(TCSIntensity);
        // One wheel is enough to raise the flag. It is lowered only before the loop, so a wheel
        // that grips cannot hide one that spins.
        TCSEngaged = true;
    }

    void KeepRolling(Quorv_CarController car)
    {
        ABSEngaged = false;
        foreach (Quorv_Axle axle in car.brakedAxles)
        {
            KeepRolling(axle.leftWheelCollider, axle.brakeInput);
            KeepRolling(axle.rightWheelCollider, axle.brakeInput);
        }
    }

    void KeepRolling(Quorv_WheelCollider? wheel, float brake)
    {
        // Slip counts in proportion to the pedal: a slip of 0.6 gives 0.3 at half brake, below the
        // threshold of 0.35, but 0.6 at full brake.
        if (wheel == null || MathF.Abs(wheel.wheelSlipAmountForward) * brake < engageABSThreshold) return;
        wheel.CutBrakeABS(ABSIntensity);
        ABSEngaged = true;
    }

    /// <summary>Turns the way it moves along with the car, a little.</summary>
    void FollowNose(Quorv_CarController car)
    {
        if (car.RB.Motion != Motion.Dynamic) return;
        float yaw = Transform.WorldAngles.Y;
        float turned = yaw - oldRotation;
        // Stored before the check for jumps, so a jump costs one step of help only. From 359 to 1
        // degree reads as -358 and is skipped; the next step compares with 1.
        oldRotation = yaw;
        if (MathF.Abs(turned) >= 10) return; // past north, or put somewhere else
        // Turns the velocity without changing its length. At a strength of 0.1, a car that turned
        // 2 degrees has its path turned by 0.1.
        car.RB.Velocity = Vector3.Transform(car.RB.Velocity, Angles.ToRotation(new Vector3(0, turned * steerHelperStrength * 0.5f, 0)));
    }

    /// <summary>While the driver steers against a slide the front grips less, so that the car does not whip back.</summary>
    void SoftenFront(Quorv_CarController car)
    {
        if (car.FrontAxle is not { } front) return;
        Vector3 up = Transform.Up, way = car.RB.Velocity;
        // Takes out the movement along the car's up axis, so that bumps and falls do not count as
        // sliding.
        way -= up * Vector3.Dot(way, up);
        // Normalizing a velocity of zero would give NaN; a standing car gets an angle of zero
        // instead.
        way = way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
        // The clamp catches rounding just beyond 1, for which Asin returns NaN.
        angle = -MathF.Asin(Math.Clamp(Vector3.Dot(up, Vector3.Cross(Transform.Forward, way)), -1, 1));
        angularVelo = car.RB.TurningVelocity.Y;
        // Opposite signs of slide and steering mean countersteering. At a strength of 0.1, turning
        // at 2 radians a second leaves a stiffness of 0.8, and 10 or more leaves none. In the
        // other case full grip is back at once.
        front.tractionHelpedSidewaysStiffness = angle * front.steerAngle < 0
            ? 1 - Math.Clamp(MathF.Abs(angularVelo) * tractionHelperStrength, 0, 1)
            : 1;
    }

    /// <summary>Turns the car towards where the wheels point.</summary>
    void HelpTurn(Quorv_CarController car, float seconds)
    {
        if (!velocityDirection.IsAlive() || !steeringDirection.IsAlive())
        {
            if (!steeringDirection.IsAlive()) steeringDirection = MakeMarker("Steering Direction", 1, "----------------- ------------");
            if (!velocityDirection.IsAlive()) velocityDirection = MakeMarker("Velocity Direction", -1, "----------------- --------------");
            // The step that makes a marker gives no torque; help starts with the next one.
            return;
        }
        float ahead = Transform.DirectionToLocal(car.RB.Velocity).Z;
        velocityAngle = car.RB.TurningVelocity.Y * (ahead >= 0 ? 1 : -1) * (180 / MathF.PI);
        // A third of the turning speed serves as an angle, and the limit of 45 is reached at 135
        // degrees a second.
        Quaternion turning = Angles.ToRotation(new Vector3(0, Math.Clamp(velocityAngle / 3, -45, 45), 0));
        velocityDirection.Transform.LocalRotation = Quaternion.Slerp(velocityDirection.Transform.LocalRotation, turning, Math.Clamp(5 * seconds, 0, 1));
        steeringDirection.Transform.LocalAngles = new Vector3(0, car.FrontAxle?.steerAngle ?? 0, 0);
        float missing = YawOf(steeringDirection) - YawOf(velocityDirection);
        // The torque grows with speed up to 10 m/s, is zero at a standstill and changes sign in
        // reverse. With 20 degrees missing at full speed and a strength of 0.1, the factor is
        // 0.004 in each step.
        car.RB.AddTorque(Transform.Up * (turnHelperStrength * missing * Math.Clamp(ahead, -10, 10) / 5000), ForceKind.VelocityChange);
    }

    SceneObject MakeMarker(string name, float side, string message)
    {
        Clog.Log(message);
        SceneObject marker = Object.AddChild(name);
        marker.Transform.LocalPosition = new Vector3(side, 2, 0);
        marker.Transform.LocalScale = new Vector3(0.1f, 0.1f, 3);
        return marker;
    }

    /// <summary>
    /// Holds only for a turn about the Y axis alone, which is how HelpTurn sets both markers. Y is
    /// then the sine of half the angle: 0.5 gives 60 degrees.
    /// </summary>
    static float YawOf(SceneObject marker) => 2 * MathF.Asin(marker.Transform.LocalRotation.Y) * (180 / MathF.PI);
}
