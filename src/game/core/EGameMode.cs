namespace Kestrum;

/// <summary>What the player does just now.</summary>
public enum EGameMode { Menu, Assembling, FreeDrive, Racing, RepairOrder, InitState, AssemblingSubMode, Settings, Pouring }
