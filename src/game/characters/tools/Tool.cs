namespace Kestrum;

/// <summary>A thing that does something while it is held. It says itself what, and to whom.</summary>
public abstract class Tool : GenericHeldProp
{
    /// <summary>What the main button does.</summary>
    public Offer main = new();

    /// <summary>What he looks at may have something better for that button.</summary>
    public virtual bool CanUseOn(Entity? seen) => true;

    /// <summary>It would do something there, a few steps nearer.</summary>
    public virtual bool IsTooFarFrom(Entity seen) => false;

    /// <summary>Can be put down with the other button.</summary>
    public virtual bool CanPutDown => true;

    /// <summary>He works with it and watches what it does: names and keys would hide just that.</summary>
    public virtual bool IsBusy => false;

    /// <summary>At this moment, looking at that. Whatever the other button does comes before putting it down.</summary>
    public virtual Offer MainFor(Entity? seen) => main;
    public virtual Offer? OtherFor(Entity? seen) => null;

    /// <summary>Without that it is of no use yet: the other button does it wherever he looks.</summary>
    public virtual Offer? NeededFirst => null;

    public abstract void Use(PlayerController player);
    public virtual void UseOther(PlayerController player) { }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        Offer.Check(complaints, nameof(main), main);
    }
}
