namespace Kestrum;

/// <summary>The classes of cars, as tabs of the garage.</summary>
public enum ECarSelectionCategory { None = -1, All, D, C, B, A, S }
