/*
 * Names the designs that the type of a CarNumberPlateData chooses from.
 */
namespace Kestrum;

/// <summary>The designs of number plates; the name is also that of the template.</summary>
public enum ENumberPlateType
{
    /// <summary>
    /// The zero value, so a new CarNumberPlateData has this type until another is set.
    /// </summary>
    None,
    KZ, KZ2, UA, UA2, EU, EU2, RU, RU2, BR, BR2, TM, TM2, AM, AM2, KG, KG2, TJ, TJ2, IND, IND2, GE, GE2, BY, BY2,
    STArizona, STArizona2, STArkansas, STArkansas2, STCalifornia, STCalifornia2, STColorado, STColorado2,
    STIdaho, STIdaho2, STIllinois, STIllinois2, STKansas, STKansas2, STMaine, STMaine2,
    STMaryland, STMaryland2, STMichigan, STMichigan2, STMinnesota, STMinnesota2, STMississippi, STMississippi2,
    STNewMexico, STNewMexico2, STOregon, STOregon2, STSouthDakota, STSouthDakota2, STWisconsin, STWisconsin2,
    CUAmsterdam, CUAstana, CUBrasilia, CUCopenhagen, CUDubai, CUHongKong, CUJakarta, CUKairo, CUKyoto, CULondon,
    CULosAngeles, CUMilan, CUMoscow, CUNewYork, CUParis, CUSeoul, CUSingapore, CUSydney, CUTelAviv, CUZurich,
    /// <summary>
    /// Values follow the order, KZ 1 and KZ2 2, so a name put in before the end shifts those after
    /// it.
    /// </summary>
    TR, TR2, UAE, UAE2, AZ, AZ2,
}
