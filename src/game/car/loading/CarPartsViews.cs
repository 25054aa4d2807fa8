namespace Kestrum;

/// <summary>What a scene of car parts holds: a car, a kit, or the music parts. It sits on a root of that scene.</summary>
public sealed class CarPartsViews : Component
{
    public ECarID carId;

    /// <summary>The parts of a kit or music scene.</summary>
    public List<CarPart> installedBodykits = [];
    public List<DetachedCarPartPlace> detachedKitsPlaces = [], detachedPlaces = [];
    public CarView? carView;

    public void TurnOnContainer()
    {
        Object.Active = true;
        carView?.Object.Active = true;
        if (installedBodykits.Count > 0) installedBodykits[0].Object.Parent?.Active = true;
    }

    public void HideAllKits()
    {
        foreach (CarPart part in installedBodykits) part.Object.Active = false;
    }

    public CarPart? GetInstalledKit(string uid) => installedBodykits.Find(part => part.ID == uid);
}
