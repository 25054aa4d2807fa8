namespace Kestrum;

public enum ENumberPlatePosition { Any, Front, Rear }

/// <summary>Where a plate, a strobe or toys go.</summary>
public sealed class AccessorySocket : Entity
{
    /// <summary>Shows while something may be placed here: a model, and what was made of it.</summary>
    public string shape = "";
    public float shapeScale = 1;
    public SceneObject? outlineArea;
    public ENumberPlatePosition positionType;
    public EToySocket toySocketType;

    /// <summary>What the car came with; it makes room for another one.</summary>
    public SceneObject? standard;

    /// <summary>What can be aimed at meanwhile.</summary>
    public Collider? collider;

    [NotAuthored] public NumberPlateView? numberPlate;
    [NotAuthored] public readonly List<ToyView> toys = new(1);

    public void SetCurrentPlate(NumberPlateView? plate)
    {
        numberPlate = plate;
        standard?.Active = plate == null;
    }

    public void Show()
    {
        Object.Active = true;
        outlineArea ??= PlaceGhost.Make(Object, shape);
        outlineArea?.Transform.LocalScale = new Vector3(shapeScale);
        outlineArea?.Active = true;
        collider?.Enabled = true;
    }

    public void HideOutline()
    {
        outlineArea?.Active = false;
        collider?.Enabled = false;
    }

    /// <summary>A dashboard takes many toys, everything else one.</summary>
    public bool CanPlaceMore() => toySocketType == EToySocket.Dashboard || toys.Count == 0;
}
