/*
 * Copies the sliders into one inputs object each frame and, while the override is on, has that
 * object registered with the target car. When the player changes cars, the override moves along.
 * If he sits in none, the last car stays the target.
 */
namespace Kestrum;

/// <summary>Drives a car with sliders, the way a program or a computer driver does it.</summary>
public sealed class Quorv_UI_OverrideVehicleExample : Component, IEveryFrame
{
    /// <summary>Follows the player from car to car.</summary>
    public bool takePlayerVehicle = true;
    public Slider throttle = null!, brake = null!, steering = null!, handbrake = null!, nos = null!;

    [NotAuthored] public Quorv_CarController? targetVehicle;
    [NotAuthored] public readonly Quorv_Inputs newInputs = new();
    [NotAuthored] public bool overrideNow;

    public void Override(bool on)
    {
        if (on) EnableOverride();
        else DisableOverride();
    }

    public void EnableOverride()
    {
        // Set even when there is no living car yet, so that Follow can apply the override to the
        // next one.
        overrideNow = true;
        if (targetVehicle.IsAlive()) targetVehicle.Inputs?.OverrideInputs(newInputs);
    }

    public void DisableOverride()
    {
        overrideNow = false;
        if (targetVehicle.IsAlive()) targetVehicle.Inputs?.DisableOverrideInputs();
    }

    public void EveryFrame(float seconds)
    {
        (newInputs.throttleInput, newInputs.brakeInput, newInputs.steerInput) = (throttle.Value, brake.Value, steering.Value);
        (newInputs.handbrakeInput, newInputs.nosInput) = (handbrake.Value, nos.Value);
        if (takePlayerVehicle && Quorv_SceneManager.Instance.activePlayerVehicle is { } now && now != targetVehicle) Follow(now);
    }

    /// <summary>
    /// This also clears overrideNow, so enabling the component again does not bring the override
    /// back.
    /// </summary>
    protected override void OnDisabled() => DisableOverride();

    void Follow(Quorv_CarController car)
    {
        // Remembered first because DisableOverride clears the flag. The old car must be released
        // before targetVehicle changes, since DisableOverride acts on whatever that field holds.
        bool goesOn = overrideNow;
        DisableOverride();
        targetVehicle = car;
        if (goesOn) EnableOverride();
    }
}
