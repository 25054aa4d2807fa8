namespace Kestrum;

/// <summary>Computer drivers take it easy in here. It belongs onto an object with a trigger.</summary>
public sealed class Quorv_AIBrakeZone : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    /// <summary>In km/h.</summary>
    public float targetSpeed = 50;

    public void TriggerEnter(Collider other) => DriverOf(other)?.EnteredBrakeZone(this);

    /// <summary>A car leaves with one wheel after the other: until the last is out, it is inside.</summary>
    public void TriggerStay(Collider other) => TriggerEnter(other);

    public void TriggerExit(Collider other) => DriverOf(other)?.ExitedBrakeZone();

    static Quorv_AI? DriverOf(Collider other) => other.IsTrigger ? null : other.Object.GetUpwards<Quorv_AI>();
}
