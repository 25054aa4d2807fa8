namespace Kestrum;

/// <summary>What a car is there for at the moment.</summary>
public enum ECarViewState { None, Menu, Assembling, Racing, FreeDrive, Painting, NetworkProxie, Parked, AssemblingWithPhysics, WheelSettings }
