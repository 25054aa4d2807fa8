namespace Kestrum;

/// <summary>A piece of a car that the player can see and handle.</summary>
public class CarPart : Entity
{
    /// <summary>A door shares them with its hinge.</summary>
    public readonly CarPartFlags Flags = new();

    public Collider[] _colliders = [];

    /// <summary>What markers and cameras aim at.</summary>
    public Transform? VisualCenter { get; set; }

    /// <summary>Which part it is. The ones a car comes with are called like their place.</summary>
    public virtual string ID { get; set; } = "";

    /// <summary>Where on a car it goes, such as "wheel fr".</summary>
    public virtual string PlaceID { get; set; } = "";

    public Transform GetLookAtTransform() => VisualCenter ?? Transform;

    public void ToggleColliders(bool state)
    {
        foreach (Collider collider in _colliders) collider.Enabled = state;
    }
}
