namespace Kestrum;

/// <summary>How fast a job was done. Saved as a number.</summary>
public enum OrderRank { None, C, B, A }
