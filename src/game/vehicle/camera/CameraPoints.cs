namespace Kestrum;

/// <summary>Where the driver's eyes are.</summary>
public sealed class Quorv_HoodCamera : Component;

/// <summary>A view along the side of the car, close to a wheel.</summary>
public sealed class Quorv_WheelCamera : Component;
