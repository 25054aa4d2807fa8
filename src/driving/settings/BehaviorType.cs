/*
 * Writes one way of driving into the parts of a car. Applying it to the car hands the settings
 * down to its stability aids, its inputs and its axles, and each axle passes them on to its
 * wheels. Switches, curves and tyre friction replace what the car had, while strengths, speeds and
 * the shifting time are clamped in place, so a car keeps its own value where that fits. Parts a
 * car lacks are skipped.
 */
namespace Kestrum;

public sealed partial class Quorv_Settings
{
    /// <summary>A way of driving that all cars can take on, such as simulation or drift. Limits clamp what a car brings along.</summary>
    [Authored]
    public sealed class BehaviorType
    {
        [KeyField] public string behaviorName = "New Behavior";
        public bool ABS = true, ESP = true, TCS = true;
        public bool steeringHelper = true, tractionHelper = true, turnHelper = true, angularDragHelper, driftMode;

        /// <summary>By speed in km/h, the share of the steering that is left.</summary>
        public Curve steeringCurve = Quorv_Input.UsualSteering;
        public float steeringSensitivity = 1;
        public bool counterSteering = true, limitSteering = true;
        public DifferentialType differentialType;

        /// <summary>
        /// In each such pair the minimum must not exceed the maximum, or Math.Clamp throws while
        /// the preset is applied.
        /// </summary>
        public float counterSteeringMinimum = 0.5f, counterSteeringMaximum = 1;
        public float steeringSpeedMinimum = 0.5f, steeringSpeedMaximum = 1;
        public float steeringHelperStrengthMinimum = 0.1f, steeringHelperStrengthMaximum = 1;
        public float tractionHelperStrengthMinimum = 0.1f, tractionHelperStrengthMaximum = 1;
        public float turnHelperStrengthMinimum = 0.1f, turnHelperStrengthMaximum = 1;
        public float angularDrag = 0.1f;
        public float angularDragHelperMinimum = 0.1f, angularDragHelperMaximum = 1;
        /// <summary>
        /// A floor without a ceiling: an axle with 500 is raised to 1000, one with 5000 keeps it.
        /// </summary>
        public float antiRollMinimum = 1000;
        public float gearShiftingThreshold = 0.8f;
        public float gearShiftingDelayMinimum = 0.15f, gearShiftingDelayMaximum = 0.5f;

        /// <summary>
        /// F is for wheels in front, R for those behind. Grip peaks at the extremum slip and has
        /// fallen to the asymptote value at the asymptote slip: sideways in front from 1 at 0.4 to
        /// 0.75 at 0.5.
        /// </summary>
        public float forwardExtremumSlip_F = 0.4f, forwardExtremumValue_F = 1, forwardAsymptoteSlip_F = 0.8f, forwardAsymptoteValue_F = 0.5f;
        public float forwardExtremumSlip_R = 0.4f, forwardExtremumValue_R = 0.95f, forwardAsymptoteSlip_R = 0.75f, forwardAsymptoteValue_R = 0.5f;
        public float sidewaysExtremumSlip_F = 0.4f, sidewaysExtremumValue_F = 1, sidewaysAsymptoteSlip_F = 0.5f, sidewaysAsymptoteValue_F = 0.75f;
        public float sidewaysExtremumSlip_R = 0.4f, sidewaysExtremumValue_R = 1.05f, sidewaysAsymptoteSlip_R = 0.5f, sidewaysAsymptoteValue_R = 0.8f;

        /// <summary>Called once after a car is made, and whenever the player picks another preset.</summary>
        internal void Apply(Quorv_CarController car)
        {
            car.RB.TurningDrag = angularDrag;
            // A car whose stability is set from elsewhere keeps its own switches and strengths;
            // the rest of the preset still reaches it.
            if (car.Stability is { } aids && !car.StabilitySetExternal) Apply(aids);
            if (car.Inputs is { } inputs) Apply(inputs);
            // Wheels are reached through their axles, so a car with fewer than two keeps its own
            // friction, anti-roll and drift mode.
            if (car.AxleManager is { Axles: { Count: > 1 } axles })
                foreach (Quorv_Axle axle in axles)
                    Apply(axle);
            // With the usual limits 0.2 seconds stays, 0.1 becomes 0.15 and 0.8 becomes 0.5.
            if (car.Gearbox is { } gearbox) gearbox.shiftingTime = Math.Clamp(gearbox.shiftingTime, gearShiftingDelayMinimum, gearShiftingDelayMaximum);
            foreach (Quorv_Differential differential in car.Differentials) differential.differentialType = differentialType;
        }

        void Apply(Quorv_Stability aids)
        {
            (aids.ABS, aids.ESP, aids.TCS) = (ABS, ESP, TCS);
            (aids.tractionHelper, aids.angularDragHelper, aids.steeringHelper, aids.turnHelper) = (tractionHelper, angularDragHelper, steeringHelper, turnHelper);
            // Strengths are clamped even when their helper is switched off, so they are already
            // within limits if it is switched on later.
            aids.tractionHelperStrength = Math.Clamp(aids.tractionHelperStrength, tractionHelperStrengthMinimum, tractionHelperStrengthMaximum);
            aids.angularDragHelperStrength = Math.Clamp(aids.angularDragHelperStrength, angularDragHelperMinimum, angularDragHelperMaximum);
            aids.steerHelperStrength = Math.Clamp(aids.steerHelperStrength, steeringHelperStrengthMinimum, steeringHelperStrengthMaximum);
            aids.turnHelperStrength = Math.Clamp(aids.turnHelperStrength, turnHelperStrengthMinimum, turnHelperStrengthMaximum);
        }

        void Apply(Quorv_Input inputs)
        {
            inputs.steeringCurve = steeringCurve;
            inputs.steeringLimiter = limitSteering;
            inputs.counterSteering = counterSteering;
            inputs.counterSteerFactor = Math.Clamp(inputs.counterSteerFactor, counterSteeringMinimum, counterSteeringMaximum);
            // Comes last, when the new curve, limiter and counter-steering are already in place.
            inputs.ResetInputs();
        }

        void Apply(Quorv_Axle axle)
        {
            axle.antirollForce = MathF.Max(axle.antirollForce, antiRollMinimum);
            axle.steerSpeed = Math.Clamp(axle.steerSpeed, steeringSpeedMinimum, steeringSpeedMaximum);
            if (axle.leftWheelCollider != null) Apply(axle.leftWheelCollider);
            if (axle.rightWheelCollider != null) Apply(axle.rightWheelCollider);
        }

        void Apply(Quorv_WheelCollider wheel)
        {
            wheel.driftMode = driftMode;
            // Front or rear goes by the wheel's place relative to its parent, not by its axle;
            // exactly 0 counts as rear.
            if (wheel.Transform.LocalPosition.Z > 0)
            {
                wheel.SetFrictionCurvesForward(forwardExtremumSlip_F, forwardExtremumValue_F, forwardAsymptoteSlip_F, forwardAsymptoteValue_F);
                wheel.SetFrictionCurvesSideways(sidewaysExtremumSlip_F, sidewaysExtremumValue_F, sidewaysAsymptoteSlip_F, sidewaysAsymptoteValue_F);
            }
            else
            {
                wheel.SetFrictionCurvesForward(forwardExtremumSlip_R, forwardExtremumValue_R, forwardAsymptoteSlip_R, forwardAsymptoteValue_R);
                wheel.SetFrictionCurvesSideways(sidewaysExtremumSlip_R, sidewaysExtremumValue_R, sidewaysAsymptoteSlip_R, sidewaysAsymptoteValue_R);
            }
        }
    }
}
