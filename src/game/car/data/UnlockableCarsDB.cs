namespace Kestrum;

/// <summary>The cars that finished builds bring, in this order.</summary>
public sealed class UnlockableCarsDB : Asset
{
    public List<CarSpritePair> cars = [];

    public bool TryGetIcon(ECarID id, ref Sprite? icon)
    {
        CarSpritePair? known = cars.Find(car => car.carID == id);
        icon = known?.icon;
        return known != null;
    }
}

/// <summary>The picture of a car that can be won.</summary>
[Authored]
public sealed class CarSpritePair
{
    [KeyField] public ECarID carID;
    public Sprite? icon;
}
