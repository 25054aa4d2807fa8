namespace Kestrum;

/// <summary>What the player can do that others may want to know of.</summary>
public enum What
{
    /// <summary>A place on a car has its part and all bolts, for the first time.</summary>
    PartFinished, WheelFinished, DoorFinished,
    BoltTightened, CarFinished, CarBought, LiftUsed,
    CarPainted, VinylBought, VinylPlaced, KitBought, KitFitted,

    /// <summary>The amount is the points.</summary>
    BasketScored,

    PickedUp, PutIntoSlot, TalkedTo, LeverPulled, PlaceReached,

    /// <summary>The amount is how many of them are there now.</summary>
    Given, PutIntoTrunk,

    /// <summary>The trailer by its name, and where it was left by the place's uid.</summary>
    TrailerAttached, TrailerLeft,
    RaceEntered, RaceWon,

    HintUsed, AutoAssembleUsed, WindowsTinted, PaintingBegun, VinylRemoved, PlateMade, SodaDrunk,

    /// <summary>The second one is what it paid for.</summary>
    CouponUsed,
    GiftArrived, GiftTaken, GoalReached,

    OrderDone,

    /// <summary>The amount is how often by now.</summary>
    QuestDone,
    QuestFailed, AllQuestsDone,

    /// <summary>By the name of the liquid.</summary>
    CanisterTaken, CanisterOpened, TankOpened, LiquidPoured, LiquidDrained,
    StationReached, AttendantAsked, FuelFlapOpened, NozzleTaken, NozzleInserted, NozzleTornOut, LeftWithNozzle,
    TunePlayed, TuneAdded, BroughtBack,

    /// <summary>By its place; its bolts may be loose.</summary>
    PartFitted, PartTakenOff,
}
