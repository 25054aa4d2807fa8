namespace Kestrum;

/// <summary>All cars there are.</summary>
public interface IWithCars : IHanded<IWithCars>
{
    static IWithCars IHanded<IWithCars>.ToHand => GameWorld.GetOrMake();

    CarsDB carsDb { get; }
    PartFits partFits { get; }
}

public sealed partial class GameWorld : IWithCars
{
    // Read when first asked for, so that any scene can be opened on its own.
    public CarsDB carsDb { get => field ??= Read<CarsDB>(CarsDB.File); set; }
    public UnlockableCarsDB unlockableCarsDb { get => field ??= Read<UnlockableCarsDB>("cars/unlockable"); set; }
    public CarPartList carPartList { get => field ??= Read<CarPartList>("cars/lists"); set; }
    public PartFits partFits { get => field ??= Read<PartFits>("cars/fits"); set; }
    public PartsFloor partsFloor { get => field ??= Read<PartsFloor>("cars/floor"); set; }
    public KitsMetaDb kitsMetaDb { get => field ??= Read<KitsMetaDb>(KitsMetaDb.File); set; }
    public UpkeepConfig upkeep { get => field ??= Read<UpkeepConfig>("config/upkeep"); set; }
    public KitsDataService kitsDataService = null!;

    /// <summary>The one somebody has just read about, until he has come to see it.</summary>
    public ECarID carToSee = ECarID.None;
    public CarStatsService carStatsService { get => field ??= new CarStatsService(Read<CarStatsDB>(CarStatsDB.File), carsDb, kitsDataService); set; }
}
