namespace Kestrum;

/// <summary>How much the pictures cost. Saves keep the number.</summary>
public enum EQuality { Low, Medium, High }
