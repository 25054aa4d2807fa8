namespace Kestrum;

/// <summary>What the player can do that others may want to know of.</summary>
public enum What
{
    /// <summary>A place on a car has its part and all bolts, for the first time.</summary>
    PartFinished, WheelFinished, DoorFinished,
    BoltTightened, CarFinished, CarBought, LiftUsed,

    PickedUp, PutIntoSlot, Given, TalkedTo, LeverPulled, PlaceReached,
}
