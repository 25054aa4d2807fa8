namespace Kestrum;

/// <summary>A thing that the player can carry about, and nothing more.</summary>
[Needs<PlaceableProp>]
public class GenericHeldProp : Entity
{
    public PlaceableProp prop => Object.Get<PlaceableProp>()!;

    /// <summary>Before it comes into his hand.</summary>
    public virtual void TakenBy(PlayerController player) { }

    public virtual void Throw() => prop.Throw();

    /// <summary>Onto the free place that he looks at, or to the floor.</summary>
    public bool PutDown(PlayerController player)
    {
        player.Hands.PutAside(this);
        return true;
    }

    public override void OnLookedAt() => prop.SetOutline(true);
    public override void OnLookedAway() => prop.SetOutline(false);
}
