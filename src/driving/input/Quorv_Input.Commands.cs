namespace Kestrum;

/// <summary>What the player's single presses do to this car.</summary>
public sealed partial class Quorv_Input
{
    protected override void OnEnabled()
    {
        Quorv_InputManager.OnGearShiftedUp += ShiftUp;
        Quorv_InputManager.OnGearShiftedDown += ShiftDown;
        Quorv_InputManager.OnPressedLowBeamLights += ToggleLowBeam;
        Quorv_InputManager.OnPressedHighBeamLights += ToggleHighBeam;
        Quorv_InputManager.OnPressedLeftIndicatorLights += ToggleLeftIndicators;
        Quorv_InputManager.OnPressedRightIndicatorLights += ToggleRightIndicators;
        Quorv_InputManager.OnPressedIndicatorLights += ToggleHazardLights;
        Quorv_InputManager.OnPressedStrobeLights += SwitchStrobes;
        Quorv_InputManager.OnStartEngine += ToggleEngine;
        Quorv_InputManager.OnStopEngine += StopEngine;
        Quorv_InputManager.OnSteeringHelper += ToggleSteeringHelper;
        Quorv_InputManager.OnTractionHelper += ToggleTractionHelper;
        Quorv_InputManager.OnAngularDragHelper += ToggleAngularDragHelper;
        Quorv_InputManager.OnTurnHelper += ToggleTurnHelper;
        Quorv_InputManager.OnABS += ToggleABS;
        Quorv_InputManager.OnESP += ToggleESP;
        Quorv_InputManager.OnTCS += ToggleTCS;
    }

    protected override void OnDisabled()
    {
        Quorv_InputManager.OnGearShiftedUp -= ShiftUp;
        Quorv_InputManager.OnGearShiftedDown -= ShiftDown;
        Quorv_InputManager.OnPressedLowBeamLights -= ToggleLowBeam;
        Quorv_InputManager.OnPressedHighBeamLights -= ToggleHighBeam;
        Quorv_InputManager.OnPressedLeftIndicatorLights -= ToggleLeftIndicators;
        Quorv_InputManager.OnPressedRightIndicatorLights -= ToggleRightIndicators;
        Quorv_InputManager.OnPressedIndicatorLights -= ToggleHazardLights;
        Quorv_InputManager.OnPressedStrobeLights -= SwitchStrobes;
        Quorv_InputManager.OnStartEngine -= ToggleEngine;
        Quorv_InputManager.OnStopEngine -= StopEngine;
        Quorv_InputManager.OnSteeringHelper -= ToggleSteeringHelper;
        Quorv_InputManager.OnTractionHelper -= ToggleTractionHelper;
        Quorv_InputManager.OnAngularDragHelper -= ToggleAngularDragHelper;
        Quorv_InputManager.OnTurnHelper -= ToggleTurnHelper;
        Quorv_InputManager.OnABS -= ToggleABS;
        Quorv_InputManager.OnESP -= ToggleESP;
        Quorv_InputManager.OnTCS -= ToggleTCS;
    }

    /// <summary>Null while nobody may drive it, and for cars that others drive: these keys are the player's.</summary>
    Quorv_CarController? Car => CarController is { canControl: true, IsPlayers: true } ? CarController : null;

    void ShiftUp()
    {
        if (Car?.Gearbox is not { } gearbox) return;
        if (gearbox.Selector is { } lever) lever.Up();
        else gearbox.ShiftUp();
    }

    void ShiftDown()
    {
        if (Car?.Gearbox is not { } gearbox) return;
        if (gearbox.Selector is { } lever) lever.Down();
        else gearbox.ShiftDown();
    }

    void StopEngine() => Car?.KillEngine();

    void ToggleEngine()
    {
        if (Car?.Engine is not { } engine) return;
        if (Car.Parts?.TurnKey() == true) return; // who sits in it knows what his car lacks
        if (engine.engineRunning) engine.StopEngine();
        else engine.StartEngine();
    }

    void ToggleLowBeam() { if (Car is { } car) car.LightsFlags.lowBeamHeadlights ^= true; }
    void ToggleHighBeam() { if (Car is { } car) car.LightsFlags.highBeamHeadlights ^= true; }

    void ToggleLeftIndicators()
    {
        if (Car is not { } car) return;
        car.LightsFlags.indicatorsLeft ^= true;
        car.LightsFlags.indicatorsRight = car.LightsFlags.indicatorsAll = false;
    }

    void ToggleRightIndicators()
    {
        if (Car is not { } car) return;
        car.LightsFlags.indicatorsRight ^= true;
        car.LightsFlags.indicatorsLeft = car.LightsFlags.indicatorsAll = false;
    }

    void ToggleHazardLights()
    {
        if (Car is not { } car) return;
        car.LightsFlags.indicatorsAll ^= true;
        car.LightsFlags.indicatorsLeft = car.LightsFlags.indicatorsRight = false;
    }

    void SwitchStrobes() => Car?.Parts?.SwitchStrobes();

    void ToggleSteeringHelper() { if (Car?.Stability is { } aids) aids.steeringHelper ^= true; }
    void ToggleTractionHelper() { if (Car?.Stability is { } aids) aids.tractionHelper ^= true; }
    void ToggleAngularDragHelper() { if (Car?.Stability is { } aids) aids.angularDragHelper ^= true; }
    void ToggleTurnHelper() { if (Car?.Stability is { } aids) aids.turnHelper ^= true; }
    void ToggleABS() { if (Car?.Stability is { } aids) aids.ABS ^= true; }
    void ToggleESP() { if (Car?.Stability is { } aids) aids.ESP ^= true; }
    void ToggleTCS() { if (Car?.Stability is { } aids) aids.TCS ^= true; }
}
