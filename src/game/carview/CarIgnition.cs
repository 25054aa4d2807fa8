namespace Kestrum;

/// <summary>The key beside the steering wheel.</summary>
public sealed class CarIgnition : Entity;
