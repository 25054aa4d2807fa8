/*
 * Carries out single presses on the car given to Init. Quorv_InputManager calls in here through
 * Driven, or through Hands for gear shifts, which drop out while something else drives. Lights go
 * through Switch, which decides the new state, and the result is written to the car's LightsFlags.
 * Commands for the gearbox, engine, strobes and driving aids do nothing when the car has no such
 * component.
 */
namespace Kestrum;

/// <summary>What the player's single presses do to this car.</summary>
public sealed partial class Quorv_Input
{
    /// <summary>
    /// Null until Init has run, so no command may come before it.
    /// </summary>
    Quorv_CarController Car => CarController!;

    internal void ShiftUp()
    {
        if (Car.Gearbox is not { } gearbox) return;
        // A car with a selector is shifted by its lever alone; the gearbox is not called directly.
        if (gearbox.Selector is { } lever) lever.Up();
        else gearbox.ShiftUp();
    }

    internal void ShiftDown()
    {
        if (Car.Gearbox is not { } gearbox) return;
        if (gearbox.Selector is { } lever) lever.Down();
        else gearbox.ShiftDown();
    }

    internal void StopEngine() => Car.KillEngine();

    internal void ToggleEngine()
    {
        if (Car.Engine is not { } engine) return;
        // True from TurnKey ends the press here, with the engine left as it was.
        if (Car.Parts?.TurnKey() == true) return; // who sits in it knows what his car lacks
        if (engine.engineRunning) engine.StopEngine();
        else engine.StartEngine();
    }

    /// <summary>Off works always.</summary>
    bool Switch(bool isOn)
    {
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.ui_click_categoty, loop: false);
        // Lit gives false without asking TryPower; dark gives true unless TryPower returns false,
        // so a car without Parts lights up too.
        return !isOn && Car.Parts?.TryPower() != false;
    }

    internal void ToggleLowBeam() => Car.LightsFlags.lowBeamHeadlights = Switch(Car.LightsFlags.lowBeamHeadlights);
    internal void ToggleHighBeam() => Car.LightsFlags.highBeamHeadlights = Switch(Car.LightsFlags.highBeamHeadlights);
    /// <summary>
    /// High beam alone decides for both: low on and high off turns both on, the next press both
    /// off.
    /// </summary>
    internal void ToggleHeadlights() => Car.LightsFlags.lowBeamHeadlights = Car.LightsFlags.highBeamHeadlights = Switch(Car.LightsFlags.highBeamHeadlights);

    internal void ToggleLeftIndicators()
    {
        Quorv_CarController car = Car;
        car.LightsFlags.indicatorsLeft = Switch(car.LightsFlags.indicatorsLeft);
        // One mode at a time: pressing left during hazards leaves only the left side blinking.
        car.LightsFlags.indicatorsRight = car.LightsFlags.indicatorsAll = false;
    }

    internal void ToggleRightIndicators()
    {
        Quorv_CarController car = Car;
        car.LightsFlags.indicatorsRight = Switch(car.LightsFlags.indicatorsRight);
        car.LightsFlags.indicatorsLeft = car.LightsFlags.indicatorsAll = false;
    }

    internal void ToggleHazardLights()
    {
        Quorv_CarController car = Car;
        car.LightsFlags.indicatorsAll = Switch(car.LightsFlags.indicatorsAll);
        car.LightsFlags.indicatorsLeft = car.LightsFlags.indicatorsRight = false;
    }

    internal void SwitchStrobes() => Car.Parts?.SwitchStrobes();

    internal void ToggleSteeringHelper() { if (Car.Stability is { } aids) aids.steeringHelper ^= true; }
    internal void ToggleTractionHelper() { if (Car.Stability is { } aids) aids.tractionHelper ^= true; }
    internal void ToggleAngularDragHelper() { if (Car.Stability is { } aids) aids.angularDragHelper ^= true; }
    internal void ToggleTurnHelper() { if (Car.Stability is { } aids) aids.turnHelper ^= true; }
    internal void ToggleABS() { if (Car.Stability is { } aids) aids.ABS ^= true; }
    internal void ToggleESP() { if (Car.Stability is { } aids) aids.ESP ^= true; }
    internal void ToggleTCS() { if (Car.Stability is { } aids) aids.TCS ^= true; }
}
