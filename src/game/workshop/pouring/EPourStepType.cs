namespace Kestrum;

/// <summary>What there is to do between a canister in the hand and a full tank.</summary>
public enum EPourStepType { None, BringCanToTank, Pour, OpenCanCap, OpenTankCap, RaiseLift, LowerLift, DrainOldLiquid, AddFunnel = 9 }
