namespace Kestrum;

/// <summary>Where the hoist stands.</summary>
public enum EHoistPointType { None, Car, Stand }
