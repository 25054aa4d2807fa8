namespace Kestrum;

/// <summary>The body of a car: what is looked at where no part is.</summary>
public sealed class CarBase : Entity;
