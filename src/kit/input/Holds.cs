namespace Kestrum;

/// <summary>What one can hold of the player.</summary>
[Flags]
public enum Holds { Mouse = 1, Legs = 2, Eyes = 4, Everything = Mouse | Legs | Eyes }
