namespace Kestrum;

/// <summary>A place for one thing: a shelf, a stand, a spot that a quest asks for.</summary>
public class GenericItemSlot : Entity
{
    public Transform slotPos = null!;
    public Collider? triggerCollider;

    /// <summary>Shows where something belongs while nothing is there.</summary>
    public SceneObject? visualizationObject;

    /// <summary>Others show and hide that.</summary>
    public bool manualVisualization;
    public HighlightEffect? highlightEffect;
    public bool HighlightWhenOpen = true;
    public int id;

    [NotAuthored] public bool isOccupied { get; private set; }
    [NotAuthored] public Entity? placedEntity { get; private set; }

    /// <summary>What stands there is what he takes.</summary>
    public override string ShownName => placedEntity.IsAlive() ? placedEntity.ShownName : nameId;

    public event Action? OnPlaced;

    /// <summary>Somebody stands behind it and takes what the player brings.</summary>
    [NotAuthored] public Action<PlayerController>? Keeper;

    /// <summary>He is busy with what stands there, and nobody takes that away yet.</summary>
    [NotAuthored] public bool IsBusy;

    /// <summary>What he does for whoever comes with empty hands.</summary>
    [NotAuthored] public Offer? Service;

    /// <summary>What he asks of whoever comes with nothing for him.</summary>
    [NotAuthored] public Need? Asks;

    public EntityType PresentEntityType() => placedEntity.IsAlive() ? placedEntity.type : EntityType.None;

    public void SetInteractable(bool on)
    {
        triggerCollider?.Enabled = on;
        if (!on) Highlight(false);
    }

    public void PlaceItem(Entity? item, PlaceableProp prop)
    {
        if (!item.IsAlive()) return;
        PlaceEntity(item);
        item.Enabled = true;
        prop.Object.Active = true;
        prop.PlaceAnimated(slotPos);
        if (HighlightWhenOpen) Highlight(false);
        OnPlaced?.Invoke();
    }

    /// <summary>Somebody else moves it there.</summary>
    public void PlaceEntity(Entity item)
    {
        if (!manualVisualization) Visualize(false);
        (placedEntity, isOccupied) = (item, true);
    }

    public Entity? RemoveEntity()
    {
        if (!manualVisualization) Visualize(true);
        Entity? removed = placedEntity;
        (placedEntity, isOccupied) = (null, false);
        return removed;
    }

    public void Highlight(bool on)
    {
        if (highlightEffect != null) highlightEffect.highlighted = on;
    }

    public void Visualize(bool on) => visualizationObject?.Active = on;
}
