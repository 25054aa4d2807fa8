namespace Kestrum;

/// <summary>What all cars share.</summary>
public sealed partial class Quorv_Settings
{
    /// <summary>How the player steers; saved as a number.</summary>
    public enum MobileController { TouchScreen, Gyro, SteeringWheel, Joystick }
}
