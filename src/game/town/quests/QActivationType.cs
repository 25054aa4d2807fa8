namespace Kestrum;

/// <summary>How a quest begins once its time has come; global ones begin by themselves.</summary>
public enum QActivationType { Global, FromNpc, PickupItem, EnterLocation, Scripted }
