namespace Kestrum;

/// <summary>What an object in the world is to the player. Saves and content count on the numbers.</summary>
public enum EntityType
{
    None = 0, CarPart, Prop, Wrench, EngineStand, EngineHoistControls, EngineHoistMoveControls, EngineHoist,
    VendingMachine, FuelGun, FuelsSlot, PaintGun, Polisher, Lever, PaintCan, PaintCanvas, PaintSurface, Soda,
    GenericSlot, WheelBalancer, WheelBalanceSlot, PaintCleaner, Ball, CarTrunk, Npc, MusicalRecord,
    MusicalControls, IgnitionKey, LiquidTank, LiquidCanister, FuelFunnel, DrainageCap, CanisterSlot, SnowballPile,
    Snowball, SimpleAssembleView, SimpleAssemblePart, CarNumberPlate, NumberPlateMaker, CarPaintModeTrigger,
    Booster, CarPartProvider, StrobeLight, StrobeLightSocket, Toy, ToySocket,
}
