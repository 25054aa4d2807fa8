namespace Kestrum;

/// <summary>Milk crates that went to see the town.</summary>
public sealed class Quest4Logic : DeliveryLogic;
