namespace Kestrum;

/// <summary>The shaft that takes a wheel. Whoever has just put one on looks at it still, so it starts the machine too.</summary>
public sealed class WheelBalancerSlot : Usable
{
    public Transform attachementPoint = null!;

    [NotAuthored] public MainCarPart? carPart { get; private set; }

    public bool isWheelAttached => carPart.IsAlive();
    public override Offer? MainNow => carPart is { Flags.isBalanced: false } ? main : null;

    public override void Use(PlayerController player) => Object.GetUpwards<WheelBalancerControls>()?.Use(player);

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
