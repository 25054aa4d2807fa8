namespace Kestrum;

/// <summary>Four wreaths that went to a wedding.</summary>
public sealed class Quest8Logic : DeliveryLogic;
