/*
 * Fills one row of labels from one wheel whenever the telemetry calls Show, with the caller's
 * NumberTexts as the store of finished strings. Speed, torques and angle are read from the physics
 * wheel, while force, slip and contact come from the component around it.
 */
namespace Kestrum;

/// <summary>The labels for one wheel of the <see cref="Quorv_Telemetry"/>.</summary>
public sealed class WheelInfo : Component
{
    [Authored("rpm_Wheel")] public Label RPM_Wheel = null!;
    public Label wheelName = null!, Torque_Wheel = null!, Brake_Wheel = null!, Force_Wheel = null!;
    public Label Angle_Wheel = null!, Sideways_Wheel = null!, Forward_Wheel = null!, GroundHit_Wheel = null!;

    internal void Show(Quorv_WheelCollider wheel, NumberTexts texts)
    {
        Wheel physics = wheel.WheelCollider;
        wheelName.Text = texts.Word("Name: ", wheel.placeId);
        RPM_Wheel.Text = texts.Whole("RPM: ", physics.Rpm);
        Torque_Wheel.Text = texts.Whole("Torque: ", physics.MotorTorque);
        Brake_Wheel.Text = texts.Whole("Brake: ", physics.BrakeTorque);
        Force_Wheel.Text = texts.Whole("Force: ", wheel.bumpForce);
        Angle_Wheel.Text = texts.Whole("Angle: ", physics.SteerAngle);
        // Slip needs two decimals: 0.34 would round to 0 as a whole number.
        Sideways_Wheel.Text = texts.Exact("Slip_Sd: ", wheel.wheelSlipAmountSideways);
        Forward_Wheel.Text = texts.Exact("Slip_Fwd: ", wheel.wheelSlipAmountForward);
        // A wheel that touches nothing has no hit, so only "Hit: " remains.
        GroundHit_Wheel.Text = texts.Word("Hit: ", wheel.wheelHit?.Collider.Object.Name ?? "");
    }
}
