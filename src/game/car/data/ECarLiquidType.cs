/*
 * Tells a car's liquids apart; None, the default value, is none of them.
 */
namespace Kestrum;

public enum ECarLiquidType { None, Fuel, Oil, AntiFreeze, WashingFluid, Nitro }
