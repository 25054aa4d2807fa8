namespace Kestrum;

/// <summary>A thing that is used where it stands, with empty hands. It says itself what can be done with it, so nobody else needs to know it.</summary>
public abstract class Usable : Entity
{
    /// <summary>What the two buttons do.</summary>
    public Offer main = new();
    public Offer? other;

    /// <summary>At this moment; null offers nothing.</summary>
    public virtual Offer? MainNow => main;
    public virtual Offer? OtherNow => other;

    /// <summary>What comes before the main button, at this moment; null when that does what it says.</summary>
    public virtual Need? NeededFor(PlayerController player) => null;

    /// <summary>He has pressed all the same.</summary>
    public virtual void OnRefused() { }

    public abstract void Use(PlayerController player);
    public virtual void UseOther(PlayerController player) { }

    /// <summary>What somebody means who looks at it with what he has in his hands, when that is not the machine itself.</summary>
    public virtual Entity? FindMeantBy(PlayerController player) => null;

    /// <summary>He means what is behind it.</summary>
    public virtual bool IsSeenThrough(PlayerState player) => false;

    /// <summary>Machines are large, and rather in the way than wanted.</summary>
    public override float Shyness => 3;

    /// <summary>Things fall onto it, and he wants to reach them.</summary>
    public virtual bool CatchesThings => false;

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        Offer.Check(complaints, nameof(main), main);
        Offer.Check(complaints, nameof(other), other);
    }
}
