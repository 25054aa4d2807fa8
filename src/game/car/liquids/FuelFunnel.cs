/*
 * Keeps a funnel and the slot it hangs in agreed on each other: PutIntoSlot sets both sides, and
 * PickUp and Throw clear both through LeaveSlot before they move the funnel.
 */
namespace Kestrum;

/// <summary>Hangs in the filler, so that no fuel runs down the fender.</summary>
public sealed class FuelFunnel : GenericHeldProp
{
    public Transform mouth = null!;

    [NotAuthored] public FuelGunSlot? slot { get; private set; }

    public override void PickUp(Transform point)
    {
        LeaveSlot();
        prop.SetLayer(Layer.Interface);
        prop.PickUpAnimated(point);
        prop.SetOutline(false);
    }

    public override void Throw()
    {
        LeaveSlot();
        prop.SetLayer(Layer.Default);
        prop.Throw();
    }

    public void PutIntoSlot(FuelGunSlot into)
    {
        prop.SetLayer(Layer.Default);
        slot = into;
        into.SetFunnel(this);
    }

    public void Highlight(bool on) => prop.SetOutline(on);

    void LeaveSlot()
    {
        // The slot lets go only if it still holds this funnel.
        slot?.Remove(this);
        slot = null;
    }
}
