/*
 * Takes the torque handed to ReceiveOutput, scales it by how far the pedal is up, and sends the
 * result on through outputEvent. Step first lets Engage work out the pedal, unless overrideClutch
 * is set, and then lets 1 - clutchInputRaw of the torque through. The torque follows the raw value
 * at once, while clutchInput trails behind it.
 */
namespace Kestrum;

/// <summary>Lets a share of the engine's torque through to the gearbox. An input of 1 is a pedal pressed to the floor.</summary>
public sealed class Quorv_Clutch : Component
{
    const float ClosedAt = 20; // km/h
    const float HandbrakeOpens = 0.75f;

    public bool overrideClutch;

    /// <summary>Follows <see cref="clutchInputRaw"/>.</summary>
    [NotAuthored] public float clutchInput = 1;
    [NotAuthored] public float clutchInputRaw = 1;
    public float clutchInertia = 0.15f;
    public bool automaticClutch = true;
    public float engageRPM = 800;
    [NotAuthored] public float receivedTorqueAsNM;
    [NotAuthored] public float producedTorqueAsNM;

    public Quorv_Event_Output outputEvent = new();
    /// <summary>
    /// The same object goes out with each send, so a receiver must read NM at once, not keep the
    /// object.
    /// </summary>
    readonly Quorv_Output output = new();
    float velocity;

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        clutchInput = clutchInputRaw = 1;
        producedTorqueAsNM = 0;
    }

    public void OverrideInput(float value) => clutchInput = value;

    public void ReceiveOutput(Quorv_Output output) => receivedTorqueAsNM = output.NM;

    internal void Step(Quorv_CarController car, float seconds)
    {
        if (!overrideClutch) Engage(car, seconds);
        producedTorqueAsNM = receivedTorqueAsNM * (1 - clutchInputRaw);
        output.NM = producedTorqueAsNM;
        outputEvent.Send(output);
    }

    /// <summary>The pedal stays down. What it let through last would go on turning the wheels.</summary>
    protected override void OnDisabled()
    {
        (clutchInput, clutchInputRaw, producedTorqueAsNM, output.NM) = (1, 1, 0, 0);
        outputEvent.Send(output);
    }

    void Engage(Quorv_CarController car, float seconds)
    {
        // The order counts: an engine at or below engageRPM opens the clutch even at a speed that
        // would otherwise close it.
        if (!automaticClutch) clutchInputRaw = car.clutchInput_P;
        else if (car.engineRPM <= engageRPM) clutchInputRaw = 1;
        else if (MathF.Abs(car.speed) >= ClosedAt) clutchInputRaw = 0;
        else
        {
            // At full gas the pedal aims at 0.5 at a standstill, 0.25 at 10 km/h and near 0 just
            // below 20; without gas it aims at 1.
            float rolling = MathF.Min(MathF.Abs(car.speed) / ClosedAt, 1);
            float gas = MathF.Min(MathF.Abs(car.throttleInput_V * car.gearInput_V), 1);
            clutchInputRaw = Smooth.Ease(clutchInputRaw, 1 + (0.5f - 0.5f * rolling - 1) * gas, 20, seconds);
        }
        // Comes last because a gear change or a pulled handbrake overrules the driver's own pedal
        // too.
        if (car.Gearbox is { shiftingNow: true } || car.handbrakeInput_V >= HandbrakeOpens) clutchInputRaw = 1;
        clutchInput = Smooth.Damp(clutchInput, clutchInputRaw, ref velocity, clutchInertia, seconds);
    }
}
