namespace Kestrum;

/// <summary>Three umbrellas from the lido's lost property.</summary>
public sealed class Quest7Logic : DeliveryLogic;
