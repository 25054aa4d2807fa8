namespace Kestrum;

/// <summary>Whoever walks against it goes up. Its collider is a trigger that ends where one steps off, and looks the way he does who climbs.</summary>
public sealed class Ladder : Component, ITriggerEnter, ITriggerExit
{
    public void TriggerEnter(Collider other) => LegsOf(other)?.Ladder = Transform;

    public void TriggerExit(Collider other)
    {
        if (LegsOf(other) is { } legs && legs.Ladder == Transform) legs.Ladder = null;
    }

    static PlayerLegs? LegsOf(Collider other) => other.Object.Get<PlayerController>()?.Legs;
}
