namespace Kestrum;

/// <summary>Gas and brake together: the other wheels hold the car while these spin, until the brake is let go.</summary>
public sealed partial class Quorv_Axle
{
    const float PressedFully = 0.9f;
    const float HoldingTorque = 200000;
    const float LaunchSeconds = 0.1f;

    /// <summary>Its wheels are the ones that spin.</summary>
    public bool isUsedForBurnOut;
    [NotAuthored] public readonly ReactiveProperty<bool> IsBurningOut = new();
    float launchSeconds;

    /// <summary>The moment after a burnout, when the car shoots off at full throttle.</summary>
    public bool IsLaunching => launchSeconds > 0;

    void ListenToBurnout()
    {
        IsBurningOut.OnChangedFromTo -= OnBurnoutUpdate;
        IsBurningOut.OnChangedFromTo += OnBurnoutUpdate;
    }

    void OnBurnoutUpdate(bool from, bool to)
    {
        // Whoever lets go of the gas instead wants to stand.
        if (from && !to && !IsLaunching && brakeInput < PressedFully) launchSeconds = LaunchSeconds;
    }

    void BurnOutOrDrive(Quorv_CarController car)
    {
        launchSeconds -= Stage.Clock.StepSeconds;
        bool spins = car.engineRunning && brakeInput >= PressedFully && throttleInput >= PressedFully && handbrakeInput < 0.2f;
        if (spins != IsBurningOut.Value) IsBurningOut.ChangeTo(spins);
        if (!spins)
        {
            leftWheelCollider?.AddMotorTorque(producedMotorTorqueNM_Left);
            rightWheelCollider?.AddMotorTorque(producedMotorTorqueNM_Right);
            if (isBrake) Brake();
            return;
        }

        leftWheelCollider?.SetMotorTorque(producedMotorTorqueNM_Left * 2);
        rightWheelCollider?.SetMotorTorque(producedMotorTorqueNM_Right * 2);
        foreach (Quorv_Axle other in AxleManager!.Axles)
        {
            if (other == this) continue;
            other.leftWheelCollider?.ForceBrakeTorque(HoldingTorque);
            other.rightWheelCollider?.ForceBrakeTorque(HoldingTorque);
        }
    }
}
