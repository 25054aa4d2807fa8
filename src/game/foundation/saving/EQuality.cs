namespace Kestrum;

/// <summary>How much the pictures may cost; saved as a number.</summary>
public enum EQuality { Low, Medium, High }
