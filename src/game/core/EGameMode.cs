namespace Kestrum;

public enum EGameMode { Menu, Assembling, FreeDrive, Racing, RepairOrder, InitState, AssemblingSubMode, Settings, Pouring }
