namespace Kestrum;

/// <summary>Offers that were made for a car, so that each is made only once.</summary>
public sealed class CarAdsFlags
{
    public uint FlagsValue;

    public bool didOfferNoAds { get => Has(0x4); set => Set(0x4, value); }
    public bool didOfferVip { get => Has(0x8); set => Set(0x8, value); }

    bool Has(uint bit) => (FlagsValue & bit) != 0;
    void Set(uint bit, bool on) => FlagsValue = on ? FlagsValue | bit : FlagsValue & ~bit;
}
