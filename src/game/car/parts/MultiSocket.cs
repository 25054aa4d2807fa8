namespace Kestrum;

/// <summary>Takes any music part of the kind that stands freely. Saves name it by its uid.</summary>
public sealed class MultiSocket : Entity
{
    /// <summary>What carries it, such as a door.</summary>
    public CarPart? carPart;

    /// <summary>Shows while a part may go here: a model, and what was made of it.</summary>
    public string shape = "";
    public SceneObject? outline;
    public Collider? collider;

    public void Highlight(bool on, bool colliderOn)
    {
        if (on)
        {
            Object.Active = true;
            outline ??= PlaceGhost.Make(Object, shape);
        }
        outline?.Active = on;
        collider?.Enabled = colliderOn;
    }
}
