namespace Kestrum;

/// <summary>Base of everything the player can look at or handle.</summary>
public class Entity : Component, IChecked
{
    /// <summary>This very object; quests, orders and hand-overs name their targets by it.</summary>
    public string entityUID = "";

    /// <summary>The kind of object, and the key of its name on screen.</summary>
    public string nameId = "";
    public EntityType type;

    /// <summary>What the screen calls it: the key of a text, or a name that the player gave.</summary>
    public virtual string ShownName => nameId;

    /// <summary>What it weighs in the player's hands.</summary>
    public float weight = 1;

    /// <summary>How many times as exactly as at other things he has to look at it.</summary>
    public virtual float Shyness => 1;

    public virtual void OnLookedAt() { }
    public virtual void OnLookedAway() { }

    /// <summary>Somebody points a jet of water at that place on it.</summary>
    public virtual void GetWet(Vector3 place) { }

    public virtual void Check(Complaints complaints)
    {
        if (nameId != "") RLM.CheckText(complaints, nameof(nameId), nameId);
    }
}
