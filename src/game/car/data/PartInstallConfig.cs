namespace Kestrum;

/// <summary>A part that does not come with the car, such as a spoiler from the shop: what it looks like, and the place it takes.</summary>
public sealed record PartInstallConfig(string Model, CarDetailStateConfig Place);
