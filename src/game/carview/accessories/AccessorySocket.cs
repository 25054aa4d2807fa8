namespace Kestrum;

public enum ENumberPlatePosition { Any, Front, Rear }

/// <summary>Where a plate, a strobe or toys go.</summary>
public sealed class AccessorySocket : Entity
{
    /// <summary>Shows while something may be placed here.</summary>
    public SceneObject? outlineArea;
    public ENumberPlatePosition positionType;
    public EToySocket toySocketType;

    [NotAuthored] public NumberPlateView? numberPlate;
    [NotAuthored] public readonly List<ToyView> toys = new(1);

    public void SetCurrentPlate(NumberPlateView? plate) => numberPlate = plate;

    public void Show()
    {
        Object.Active = true;
        outlineArea?.Active = true;
    }

    public void HideOutline() => outlineArea?.Active = false;

    /// <summary>A dashboard takes many toys, everything else one.</summary>
    public bool CanPlaceMore() => toySocketType == EToySocket.Dashboard || toys.Count == 0;
}
