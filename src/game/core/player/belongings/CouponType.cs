namespace Kestrum;

/// <summary>What a coupon is good for. Saves keep the name.</summary>
public enum CouponType
{
    None, SimpleVinyls, StreetSpoiler, StreetWheels, StreetBumper, CarDiscountMinor, CarDiscountMajor, StreetNitro,
    StreetSteeringWheel, PremiumVinyls, AdvancedExhaust, AdvancedCarburetor, AdvancedCaliper, AdvancedTurbo,
    AdvancedIntakeManifold, AdvancedSupercharge,
}
