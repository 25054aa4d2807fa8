namespace Kestrum;

/// <summary>What a driver does, be it the player or the computer. Whoever holds it may change it at any time.</summary>
public sealed class Quorv_Inputs
{
    public float throttleInput;
    public float brakeInput;

    /// <summary>-1 is left, 1 right.</summary>
    public float steerInput;
    public float handbrakeInput;
    public float clutchInput;
    public float nosInput;

    /// <summary>Looks around.</summary>
    public Vector2 mouseInput;
}
