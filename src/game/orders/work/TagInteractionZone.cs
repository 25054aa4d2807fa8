namespace Kestrum;

/// <summary>A marked place on the floor; tells when the player walks onto it.</summary>
public sealed class TagInteractionZone : Component, ITriggerEnter
{
    [MainField] public Signal PlayerEnteredZone = new();

    public void TriggerEnter(Collider other)
    {
        if (other.Object.Get<PlayerController>() != null) PlayerEnteredZone.Send();
    }
}
