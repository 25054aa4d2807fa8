namespace Kestrum;

public enum EPourStepType { None, BringCanToTank, Pour, OpenCanCap, OpenTankCap, RaiseLift, LowerLift, DrainOldLiquid, AddFunnel = 9 }
