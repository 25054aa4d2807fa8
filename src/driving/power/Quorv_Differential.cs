/*
 * Multiplies the received torque by the final drive and splits it between the wheels of
 * connectedAxle by how far their speeds differ. ReceiveOutput stores the torque; Step then reads
 * the wheel speeds, has MeasureSlip turn them into shares, and hands both outputs to the axle.
 * While overrideDifferential is set, Step and ReceiveOutput do nothing, and torque reaches the
 * axle only through OverrideDifferential.
 */
namespace Kestrum;

public enum DifferentialType { Open, Limited, FullLocked, Direct }

/// <summary>Shares the gearbox's torque between the two wheels of an axle.</summary>
public sealed class Quorv_Differential : Component
{
    public bool overrideDifferential;
    public DifferentialType differentialType = DifferentialType.Limited;

    /// <summary>In percent: 100 always shares evenly.</summary>
    public float limitedSlipRatio = 80;
    public float finalDriveRatio = 3.73f;
    public Quorv_Axle connectedAxle = null!;

    [NotAuthored] public float receivedTorqueAsNM;
    [NotAuthored] public float producedTorqueAsNM;
    [NotAuthored] public float leftWheelRPM, rightWheelRPM;
    /// <summary>
    /// The left and right ratios are opposites, taken off each wheel's half, so the two outputs add
    /// up to producedTorqueAsNM.
    /// </summary>
    [NotAuthored] public float wheelSlipRatio, leftWheelSlipRatio, rightWheelSlipRatio;
    [NotAuthored] public float outputLeft, outputRight;

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        producedTorqueAsNM = leftWheelRPM = rightWheelRPM = 0;
        wheelSlipRatio = leftWheelSlipRatio = rightWheelSlipRatio = 0;
        outputLeft = outputRight = 0;
    }

    public void ReceiveOutput(Quorv_Output output)
    {
        if (!overrideDifferential) receivedTorqueAsNM = output.NM;
    }

    public void OverrideDifferential(float left, float right)
    {
        (outputLeft, outputRight) = (left, right);
        producedTorqueAsNM = left + right;
        HandOn();
    }

    internal void Step()
    {
        if (overrideDifferential || !connectedAxle.IsAlive()) return;
        // Without the sign, wheels rolling backwards compare like those rolling forwards, and the
        // sum in MeasureSlip is zero only when both stand still.
        if (connectedAxle.leftWheelCollider is { } left) leftWheelRPM = MathF.Abs(left.WheelCollider.Rpm);
        if (connectedAxle.rightWheelCollider is { } right) rightWheelRPM = MathF.Abs(right.WheelCollider.Rpm);
        // A wheel that has come off would still count as the one that holds, and leave the other without any torque.
        if (connectedAxle.leftWheelCollider is { WheelCollider.Enabled: false }) leftWheelRPM = rightWheelRPM;
        else if (connectedAxle.rightWheelCollider is { WheelCollider.Enabled: false }) rightWheelRPM = leftWheelRPM;
        MeasureSlip();

        producedTorqueAsNM = receivedTorqueAsNM * finalDriveRatio;
        outputLeft = producedTorqueAsNM * (0.5f - leftWheelSlipRatio);
        outputRight = producedTorqueAsNM * (0.5f - rightWheelSlipRatio);
        HandOn();
    }

    /// <summary>What one wheel is faster by, the other gets in torque.</summary>
    void MeasureSlip()
    {
        float sum = leftWheelRPM + rightWheelRPM;
        // With wheels at 300 and 100 the ratio is 200 / 400 = 0.5. A Limited one at 80 percent
        // keeps a fifth of it, 0.1, so the faster wheel gets 0.4 of the torque and the slower 0.6.
        // The test for zero keeps a standing car from dividing by it.
        wheelSlipRatio = sum == 0 ? 0 : Math.Clamp(MathF.Abs(leftWheelRPM - rightWheelRPM) / sum, 0, 1);
        if (differentialType == DifferentialType.Limited) wheelSlipRatio *= 1 - Math.Clamp(limitedSlipRatio / 100, 0, 1);
        float shift = differentialType switch
        {
            DifferentialType.FullLocked => 0.5f,
            DifferentialType.Direct => 0,
            _ => wheelSlipRatio,
        };
        leftWheelSlipRatio = leftWheelRPM >= rightWheelRPM ? shift : -shift;
        rightWheelSlipRatio = -leftWheelSlipRatio;
    }

    void HandOn()
    {
        // Set on each hand-over, even of zero torque; nothing in this class clears it.
        connectedAxle.isPower = true;
        connectedAxle.ReceiveOutput(outputLeft, outputRight);
    }
}
