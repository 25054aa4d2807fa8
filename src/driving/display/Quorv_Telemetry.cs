/*
 * Each frame takes the player's current car and writes its readings into the labels, in the order
 * wheels, driving aids, car, inputs. When there is no living car it stops early, and the labels
 * keep their last text. All texts come through one NumberTexts, which the wheel rows share, so a
 * reading that returns to an earlier rounded value reuses its string.
 */
namespace Kestrum;

/// <summary>Everything that goes on in the player's car, as numbers. For those who tune it.</summary>
public sealed class Quorv_Telemetry : Component, IEveryFrame
{
    /// <summary>One for each wheel.</summary>
    public WheelInfo[] wheelInfos = [];
    public Label ABS = null!, ESP = null!, TCS = null!;
    public Label wheelSpeed = null!, physicalSpeed = null!, engineRPM = null!, gear = null!, finalTorque = null!, controllable = null!;

    /// <summary>What the driver wants (P), and what the car makes of it (V).</summary>
    public Label throttle_P = null!, steer_P = null!, brake_P = null!, handbrake_P = null!, clutch_P = null!;
    public Label throttle_V = null!, steer_V = null!, brake_V = null!, handbrake_V = null!, clutch_V = null!;

    readonly NumberTexts texts = new();

    [NotAuthored] public Quorv_CarController? carController;

    public void EveryFrame(float seconds)
    {
        carController = Quorv_SceneManager.Instance.activePlayerVehicle;
        if (!carController.IsAlive()) return;
        // Rows and wheels are paired by index, and the shorter list sets the limit: with four rows
        // and six wheels the last two wheels are not shown, and with spare rows those keep their
        // old text.
        for (int i = 0; i < Math.Min(wheelInfos.Length, carController.AllWheelColliders.Count); i++) wheelInfos[i].Show(carController.AllWheelColliders[i], texts);
        ShowAids(carController.Stability);
        ShowCar(carController);
        ShowInputs(carController);
    }

    void ShowAids(Quorv_Stability? aids)
    {
        // Without a stability component the ?. yields null, not false, which StateOf turns into
        // "Not Equipped".
        ABS.Text = texts.Word("ABS: ", StateOf(aids?.ABSEngaged));
        ESP.Text = texts.Word("ESP: ", StateOf(aids?.ESPEngaged));
        TCS.Text = texts.Word("TCS: ", StateOf(aids?.TCSEngaged));
    }

    static string StateOf(bool? isEngaged) => isEngaged switch { null => "Not Equipped", true => "Engaged", false => "Not Engaged" };

    void ShowCar(Quorv_CarController car)
    {
        wheelSpeed.Text = texts.Whole("Wheel Speed Average: ", car.wheelRPM2Speed);
        physicalSpeed.Text = texts.Whole("Physical Speed: ", car.speed);
        engineRPM.Text = texts.Whole("Engine RPM: ", car.engineRPM);
        finalTorque.Text = texts.Whole("Final Torque: ", car.producedDifferentialTorque);
        // Reverse is tested first, so a shift while direction is not 1 still reads R. currentGear
        // counts from zero, so 0 is shown as 1.
        gear.Text = car.direction != 1 ? "Gear: R" : car.shiftingNow ? "Gear: N" : texts.Whole("Gear: ", car.currentGear + 1);
        controllable.Text = car.canControl ? "Controllable: True" : "Controllable: False";
    }

    void ShowInputs(Quorv_CarController car)
    {
        ShowInput("Throttle: ", throttle_P, car.throttleInput_P, throttle_V, car.throttleInput_V);
        ShowInput("Steer: ", steer_P, car.steerInput_P, steer_V, car.steerInput_V);
        ShowInput("Brake: ", brake_P, car.brakeInput_P, brake_V, car.brakeInput_V);
        ShowInput("Handbrake: ", handbrake_P, car.handbrakeInput_P, handbrake_V, car.handbrakeInput_V);
        ShowInput("Clutch: ", clutch_P, car.clutchInput_P, clutch_V, car.clutchInput_V);
    }

    /// <summary>
    /// The prefix is part of the cache key, which keeps the driver's and the car's texts apart.
    /// Values are rounded to hundredths: 0.456 wanted becomes "Player Throttle: 0.46".
    /// </summary>
    void ShowInput(string name, Label driver, float wanted, Label vehicle, float made) => (driver.Text, vehicle.Text) = (texts.Exact(name, wanted, "Player "), texts.Exact(name, made, "Vehicle "));
}
