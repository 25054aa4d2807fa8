/*
 * Groups vinyls for their prices and for the saved shelves.
 */
namespace Kestrum;

public enum EVinylCategory
{
    BWSimple, BWOrnament, BWIllustrations, BWPremium, Race, Logo, Premium, Equalizer,
    SimpleWhite = 100, ComplexWhite = 101, Colored = 102, Paintings = 105,
}
