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
        for (int i = 0; i < Math.Min(wheelInfos.Length, carController.AllWheelColliders.Count); i++) wheelInfos[i].Show(carController.AllWheelColliders[i], texts);
        ShowAids(carController.Stability);
        ShowCar(carController);
        ShowInputs(carController);
    }

    void ShowAids(Quorv_Stability? aids)
    {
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
        gear.Text = car.direction != 1 ? "Gear: R" : car.shiftingNow ? "Gear: N" : texts.Whole("Gear: ", car.currentGear + 1);
        controllable.Text = car.canControl ? "Controllable: True" : "Controllable: False";
    }

    void ShowInputs(Quorv_CarController car)
    {
        throttle_P.Text = texts.Exact("Player Throttle: ", car.throttleInput_P);
        steer_P.Text = texts.Exact("Player Steer: ", car.steerInput_P);
        brake_P.Text = texts.Exact("Player Brake: ", car.brakeInput_P);
        handbrake_P.Text = texts.Exact("Player Handbrake: ", car.handbrakeInput_P);
        clutch_P.Text = texts.Exact("Player Clutch: ", car.clutchInput_P);
        throttle_V.Text = texts.Exact("Vehicle Throttle: ", car.throttleInput_V);
        steer_V.Text = texts.Exact("Vehicle Steer: ", car.steerInput_V);
        brake_V.Text = texts.Exact("Vehicle Brake: ", car.brakeInput_V);
        handbrake_V.Text = texts.Exact("Vehicle Handbrake: ", car.handbrakeInput_V);
        clutch_V.Text = texts.Exact("Vehicle Clutch: ", car.clutchInput_V);
    }
}
