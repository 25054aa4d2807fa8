namespace Kestrum;

/// <summary>The hand that reaches for a thing.</summary>
public enum EHandAnimCombo { Default, Right, Left }
