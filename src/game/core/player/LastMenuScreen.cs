namespace Kestrum;

/// <summary>The garage opens where the player left it; saved as a number.</summary>
public enum LastMenuScreen { Menu, Cars, Career, CareerLevel, Orders }
