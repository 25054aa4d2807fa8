namespace Kestrum;

/// <summary>A thing that the player can carry about, and nothing more.</summary>
[Needs<PlaceableProp>]
public class GenericHeldProp : Entity
{
    public PlaceableProp prop => Object.Get<PlaceableProp>()!;

    /// <summary>He took it because he likes it, so nobody asks him to put it down and go on working.</summary>
    public virtual bool IsForFun => false;

    /// <summary>Before it comes into his hand.</summary>
    public virtual void TakenBy(HeroEntity player) { }

    public virtual void PickUp(Transform hand) => prop.PickUpAnimated(hand);
    public virtual void Throw() => prop.Throw();

    public override void OnLookedAt() => prop.SetOutline(true);
    public override void OnLookedAway() => prop.SetOutline(false);
}
