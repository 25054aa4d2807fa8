namespace Kestrum;

/// <summary>What a driver's fingers do: pedals on the right, and on the left whichever way of steering he has chosen.</summary>
public sealed class Quorv_MobileInputs : Component, IEveryFrame
{
    /// <summary>All of it. Only a touch screen shows it, and only while there is something to drive.</summary>
    public SceneObject mobileCanvas = null!;
    public SceneObject pedals = null!, buttons = null!;
    public Quorv_UIController throttle = null!, brake = null!, left = null!, right = null!, ebrake = null!, nitro = null!;
    public Quorv_UI_SteeringWheelController steeringWheel = null!;
    public Quorv_UI_Joystick joystick = null!;

    /// <summary>Null where nobody can drive by touch.</summary>
    [field: ThreadStatic] public static Quorv_MobileInputs? instance { get; private set; }

    /// <summary>How he steers, wherever he goes: of what comes from content a change is forgotten on the way from one place to the next.</summary>
    [field: ThreadStatic] internal static Quorv_Settings.MobileController Way { get; set; }

    /// <summary>Beside what keys and gamepad say. The stick also gives gas and brakes: one finger is enough for it.</summary>
    public void AddTo(Quorv_Inputs inputs)
    {
        Vector2 stick = joystick.inputVector;
        inputs.throttleInput = MathF.Max(inputs.throttleInput, MathF.Max(throttle.input, stick.Y));
        inputs.brakeInput = MathF.Max(inputs.brakeInput, MathF.Max(brake.input, -stick.Y));
        inputs.handbrakeInput = MathF.Max(inputs.handbrakeInput, ebrake.input);
        inputs.nosInput = MathF.Max(inputs.nosInput, nitro.input);
        inputs.steerInput = Math.Clamp(inputs.steerInput + right.input - left.input + steeringWheel.input + stick.X, -1, 1);
    }

    public void EveryFrame(float seconds) => Show();

    protected override void OnEnabled()
    {
        instance = this;
        Show();
    }

    protected override void OnDisabled()
    {
        if (instance == this) instance = null;
    }

    void Show()
    {
        mobileCanvas.Active = Stage.Input.HasTouchScreen && Quorv_SceneManager.Instance.activePlayerVehicle is { engineRunning: true };
        buttons.Active = Way == Quorv_Settings.MobileController.TouchScreen;
        steeringWheel.Object.Active = Way == Quorv_Settings.MobileController.SteeringWheel;
        joystick.Object.Active = Way == Quorv_Settings.MobileController.Joystick;
        pedals.Active = !joystick.Object.Active;
        nitro.Object.Active = Quorv_SceneManager.Instance.activePlayerVehicle?.OtherAddonsManager?.Nos is { isInstalled: true };
    }
}
