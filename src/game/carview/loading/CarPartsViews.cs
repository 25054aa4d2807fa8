namespace Kestrum;

/// <summary>What the scene of a car holds. It sits on a root of that scene.</summary>
public sealed class CarPartsViews : Component
{
    public ECarID carId;
    public List<DetachedCarPartPlace> detachedPlaces = [];
    public CarView? carView;
}
