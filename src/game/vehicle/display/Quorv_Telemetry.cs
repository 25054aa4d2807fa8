/*
 * Writes the state of the player's car into labels, at most about ten times a second: one for each
 * wheel, one for the car and one for its inputs. EveryFrame fetches the active car, waits out the
 * pause and calls the describing methods, which build their text with Line and Pair. They share
 * one StringBuilder, so each clears it first and takes its string before the next begins.
 */
using System.Globalization;
using System.Text;

namespace Kestrum;

/// <summary>Everything that goes on in the player's car, as numbers. For those who tune it.</summary>
public sealed class Quorv_Telemetry : Component, IEveryFrame
{
    const float Pause = 0.1f; // faster, nobody can read it

    /// <summary>One for each wheel.</summary>
    public Label[] wheelInfos = [];
    public Label car = null!, inputs = null!;

    readonly StringBuilder text = new();
    float wait;

    [NotAuthored] public Quorv_CarController? carController;

    public void EveryFrame(float seconds)
    {
        // Fetched anew each frame, so a change of car shows at the next refresh, and a value set
        // from outside is overwritten.
        carController = Quorv_SceneManager.Instance.activePlayerVehicle;
        // Without a living car the countdown stands still and the labels keep their last text.
        if (!carController.IsAlive() || (wait -= seconds) > 0) return;
        wait = Pause;
        // The shorter list decides: with four labels and six wheels, the last two wheels are not
        // shown.
        for (int i = 0; i < Math.Min(wheelInfos.Length, carController.AllWheelColliders.Count); i++) wheelInfos[i].Text = Describe(carController.AllWheelColliders[i]);
        car.Text = Describe(carController);
        inputs.Text = DescribeInputs(carController);
    }

    string Describe(Quorv_WheelCollider wheel)
    {
        Wheel physics = wheel.WheelCollider;
        text.Clear();
        Line("Name: ", wheel.placeId);
        Line("RPM: ", physics.Rpm, "F0");
        Line("Torque: ", physics.MotorTorque, "F0");
        Line("Brake: ", physics.BrakeTorque, "F0");
        Line("Force: ", wheel.bumpForce, "F0");
        Line("Angle: ", physics.SteerAngle, "F0");
        Line("Slip_Sd: ", wheel.wheelSlipAmountSideways, "F2");
        Line("Slip_Fwd: ", wheel.wheelSlipAmountForward, "F2");
        Line("Hit: ", wheel.wheelHit?.Collider.Object.Name ?? "");
        return text.ToString();
    }

    string Describe(Quorv_CarController car)
    {
        text.Clear();
        Line("ABS: ", car.Stability is { } abs ? abs.ABSEngaged ? "Engaged" : "Not Engaged" : "Not Equipped");
        Line("ESP: ", car.Stability is { } esp ? esp.ESPEngaged ? "Engaged" : "Not Engaged" : "Not Equipped");
        Line("TCS: ", car.Stability is { } tcs ? tcs.TCSEngaged ? "Engaged" : "Not Engaged" : "Not Equipped");
        Line("Wheel Speed Average: ", car.wheelRPM2Speed, "F0");
        Line("Physical Speed: ", car.speed, "F0");
        Line("Engine RPM: ", car.engineRPM, "F0");
        Line("Final Torque: ", car.producedDifferentialTorque, "F0");
        // Any direction but 1 reads R, even during a shift; N shows only while shifting forwards.
        // Gears count from 0, so currentGear 0 is shown as 1.
        Line("Gear: ", car.direction != 1 ? "R" : car.shiftingNow ? "N" : (car.currentGear + 1).ToString(CultureInfo.InvariantCulture));
        Line("Controllable: ", car.canControl ? "True" : "False");
        return text.ToString();
    }

    string DescribeInputs(Quorv_CarController car)
    {
        text.Clear();
        Pair("Throttle: ", car.throttleInput_P, car.throttleInput_V);
        Pair("Steer: ", car.steerInput_P, car.steerInput_V);
        Pair("Brake: ", car.brakeInput_P, car.brakeInput_V);
        Pair("Handbrake: ", car.handbrakeInput_P, car.handbrakeInput_V);
        Pair("Clutch: ", car.clutchInput_P, car.clutchInput_V);
        return text.ToString();
    }

    /// <summary>Names step back behind what changes.</summary>
    void Line(string name, string value) => text.Append("<color=faint>").Append(name).Append("</color>").Append(value).Append('\n');
    /// <summary>
    /// The invariant culture keeps the decimal point the same in whatever language the system runs:
    /// 0.5 with F2 gives 0.50.
    /// </summary>
    void Line(string name, float value, string format) => Line(name, value.ToString(format, CultureInfo.InvariantCulture));

    void Pair(string name, float player, float vehicle)
    {
        Line("Player " + name, player, "F2");
        Line("Vehicle " + name, vehicle, "F2");
    }
}
