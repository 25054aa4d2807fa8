namespace Kestrum;

/// <summary>The shaft that takes a wheel.</summary>
public sealed class WheelBalancerSlot : Entity
{
    public Transform attachementPoint = null!;

    [NotAuthored] public MainCarPart? carPart { get; private set; }

    public bool isWheelAttached => carPart.IsAlive();

    public void Attach(MainCarPart wheel)
    {
        carPart = wheel;
        wheel.Flags.IsHeld = false;
        wheel.heldPart.PlaceAt(attachementPoint);
    }

    public void RemoveIfPlaced(MainCarPart part)
    {
        if (carPart == part) carPart = null;
    }
}
