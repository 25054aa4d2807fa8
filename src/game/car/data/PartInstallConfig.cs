namespace Kestrum;

/// <summary>A part that does not come with the car, such as a spoiler from the shop: what it looks like, the place it takes, and the key of its name.</summary>
public sealed record PartInstallConfig(string Model, CarDetailStateConfig Place, string Name);
