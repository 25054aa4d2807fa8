namespace Kestrum;

public enum EKitCategory
{
    None = -1,
    Spoilers, Wheels, Bumpers, SteeringWheels, Caliper, Intake, Exhaust, Turbo, Nitro, Lights, Grille, Hood, Other,
    BrakeLights, BumpersFront, BumpersBack, SpoilersOther, Mirrors, Skirts, FendersFront, FendersBack, BlinkerLights,
    AirSnorkle, RoofRack, SpareTire, Seats, RearLips, FrontLips, AirScoops, RollCages,
}

/// <summary>How good a kit is. Nitro bottles count their level by it.</summary>
public enum EKitTier { Street = 1, Advanced, Pro }
