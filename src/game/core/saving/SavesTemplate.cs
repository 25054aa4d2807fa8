namespace Kestrum;

/// <summary>What a new player begins with. Everybody gets copies, so that play never changes it.</summary>
public sealed class SavesTemplate : Asset, IChecked
{
    public GlobalPlayerData playerData = new();
    public PlayerBonuses bonuses = new();
    public GlobalStats stats = new();
    public DictList<string, ChallengeSave> globalChallenges = new();
    public DictList<ECarID, CarData> carsStartStates = new();
    public DictList<EVinylCategory, VinylCategorySave> vinylCategorySaves = new();
    public DictList<ECarID, DictList<EKitCategory, List<string>>> kitsChosen = new();
    public CareerData career = new();

    void IChecked.Check(Complaints complaints)
    {
        if (!carsStartStates.pairs.Any(car => car.key == playerData.carId && car.value.isPurchased))
            complaints.Add(nameof(playerData), $"a new player begins in the car '{playerData.carId}', but does not own it; let 'carId' name a purchased one of 'carsStartStates'");
    }
}
