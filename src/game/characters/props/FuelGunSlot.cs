/*
 * Keeps track of the one entity that occupies the slot.
 */
namespace Kestrum;

/// <summary>Holds a fuel nozzle or a funnel.</summary>
public class FuelGunSlot : Entity
{
    public Transform? slotPoint, funnelSlotPoint;
    public HighlightEffect? outline;
    public Collider? collider;

    [NotAuthored] public Entity? connectedEntity;

    /// <summary>
    /// An entity that is no longer alive counts as none, even while the reference remains.
    /// </summary>
    public bool IsEmpty() => !connectedEntity.IsAlive();

    public void SetFunnel(FuelFunnel funnel)
    {
        connectedEntity = funnel;
        funnel.prop.PlaceAnimated(funnelSlotPoint ?? slotPoint ?? Transform);
    }

    public void Remove(Entity entity)
    {
        // Only the present occupant can clear the slot; a call for another entity changes nothing.
        if (connectedEntity == entity) connectedEntity = null;
    }

    public void SetOutline(bool on)
    {
        if (outline != null) outline.highlighted = on;
    }
}
