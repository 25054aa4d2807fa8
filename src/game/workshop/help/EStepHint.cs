namespace Kestrum;

/// <summary>What the player can do next.</summary>
public enum EStepHint { None, Grab, Install, Open, Close, PourLiquid, Balance, ScrewDown, EngineHoist, ChargeBattery, Refill, Drop, GetIn, Work, Color, MoveLift }
