/*
 * Tracks the one entity that hangs in a filler, and shows the cap only while there is none.
 * SetFunnel and SetGun store the entity before placing it, and looks at the slot are passed on to
 * it.
 */
namespace Kestrum;

/// <summary>Holds a fuel nozzle or a funnel.</summary>
public class FuelGunSlot : Entity
{
    public Transform? slotPoint, funnelSlotPoint;
    public HighlightEffect? outline;
    public Collider? collider;

    /// <summary>Off while something is in the filler.</summary>
    public SceneObject? cap;

    [NotAuthored]
    public Entity? connectedEntity
    {
        get;
        set
        {
            field = value;
            cap?.Active = value == null;
        }
    }

    /// <summary>What hangs in it is what one sees.</summary>
    public override void OnLookedAt() => connectedEntity?.OnLookedAt();
    public override void OnLookedAway() => connectedEntity?.OnLookedAway();

    /// <summary>
    /// An entity that is no longer alive counts as none, even while the reference is set.
    /// </summary>
    public bool IsEmpty() => !connectedEntity.IsAlive();

    public void SetFunnel(FuelFunnel funnel)
    {
        connectedEntity = funnel;
        funnel.prop.PlaceAnimated(funnelSlotPoint ?? slotPoint ?? Transform);
    }

    public void SetGun(GenericHeldProp gun)
    {
        connectedEntity = gun;
        gun.prop.PlaceAnimated(slotPoint ?? Transform);
    }

    public void Remove(Entity entity)
    {
        // Another entity's call changes nothing, so a former occupant can't empty the slot.
        if (connectedEntity == entity) connectedEntity = null;
    }

    public void SetOutline(bool on)
    {
        if (outline != null) outline.highlighted = on;
    }
}
