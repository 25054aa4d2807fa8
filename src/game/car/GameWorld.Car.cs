namespace Kestrum;

public sealed partial class GameWorld
{
    public CarsDB carsDb = null!;
    public UnlockableCarsDB unlockableCarsDb = null!;
    public CarPartList carPartList = null!;
    public KitsMetaDb kitsMetaDb = null!;
    public KitsDataService kitsDataService = null!;
    public HighlightConfiguration highlightConfig = null!;

    /// <summary>The player's car in the loaded scene.</summary>
    public CarView? mainCarView;

    /// <summary>Of all loaded scenes with car parts.</summary>
    public readonly List<CarPartsViews> CarPartsViewsList = [];

    public CarPartsViews? GetPartsViewsForCar(ECarID carID) => CarPartsViewsList.FindLast(views => views.IsAlive() && views.carId == carID);

    public CarPartsViews? GetPartsViewsAtScene(ref string sceneId)
    {
        string name = sceneId;
        return CarPartsViewsList.FindLast(views => views.IsAlive() && views.Object.Scene?.Name == name);
    }
}
