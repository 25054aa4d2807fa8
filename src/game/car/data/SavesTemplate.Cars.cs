/*
 * Holds the cars, vinyls and kits a new save starts from, and checks that playerData.carId has a
 * purchased entry in carsStartStates; a missing entry fails just like an unpurchased one.
 */
namespace Kestrum;

public sealed partial class SavesTemplate : IChecked
{
    public DictList<ECarID, CarData> carsStartStates = new();
    public DictList<EVinylCategory, VinylCategorySave> vinylCategorySaves = new();
    public DictList<ECarID, DictList<EKitCategory, List<string>>> kitsChosen = new();

    void IChecked.Check(Complaints complaints)
    {
        if (!carsStartStates.pairs.Any(car => car.key == playerData.carId && car.value.isPurchased))
            complaints.Add(nameof(playerData), $"a new player begins in the car '{playerData.carId}', but does not own it; let 'carId' name a purchased one of 'carsStartStates'");
    }
}
