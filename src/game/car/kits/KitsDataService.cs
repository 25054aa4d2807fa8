/*
 * Records per car which kits are owned, by shop id, and which are chosen, by category. Both live
 * in KitsSaves: GetKitData leads to ownership and GetAllChosenKits to the choices, each making a
 * missing entry on the way. Choosing does not ask about ownership. CostOfMissing only reads, so it
 * leaves no new entries behind.
 */
namespace Kestrum;

/// <summary>Which kits a car wears and which are owned.</summary>
public sealed class KitsDataService(DataService dataService, PlayerBonuses bonuses)
{
    public KitsSaves KitsSaves => dataService.GetOrLoad<KitsSaves>();

    public ShopKitStateSave GetKitData(ECarID carId, string kitShopId)
    {
        ShopKitStateSave state = KitsSaves.GetOrAddSaves(carId).GetOrAdd(kitShopId);
        // The bonus is written into the saved state, so a kit asked for while it holds stays
        // purchased afterwards.
        state.isPurchased |= bonuses.AllKitsFree;
        return state;
    }

    public void SetPurchased(ECarID carId, string kitShopId) => GetKitData(carId, kitShopId).isPurchased = true;

    public Dictionary<EKitCategory, List<string>> GetAllChosenKits(ECarID carId)
    {
        Dictionary<ECarID, ChosenKits> cars = KitsSaves.chosenKitsPerCar;
        if (!cars.TryGetValue(carId, out ChosenKits? chosen)) cars[carId] = chosen = new ChosenKits();
        return chosen.chosenKits;
    }

    /// <summary>
    /// A new flat list, which GetFittedKitsList can therefore shorten without touching the saved
    /// choices.
    /// </summary>
    public List<string> GetAllChosenKitsList(ECarID carId) => [.. GetAllChosenKits(carId).Values.SelectMany(kits => kits)];

    /// <summary>Those that help the car: what waits in the workshop to be fitted does not yet.</summary>
    public List<string> GetFittedKitsList(ECarID carId, Dictionary<string, BodyKitsItemData> shop)
    {
        List<string> kits = GetAllChosenKitsList(carId);
        // One unfitted part is enough to drop a kit: a set of two bumpers with only one installed
        // does not help yet. Kits unknown to the shop stay, and so do all of them when the car has
        // no saved parts.
        if (dataService.GetData<PlayerCarsData>()?.carParts.GetValueOrDefault(carId) is { } car)
            kits.RemoveAll(kit => shop.TryGetValue(kit, out BodyKitsItemData? item) && car.states.Values.Any(place => !place.installed && place.uid is { } uid && item.itemsIds.Contains(uid)));
        return kits;
    }

    public void SetKitChosen(ECarID carId, EKitCategory category, string shopId) =>
        new ChosenKits(GetAllChosenKits(carId)).SetChosenExclusive(category, shopId);

    public void RemoveKitFromChosen(ECarID carId, string shopId)
    {
        // Only the shop id is given, so every category is searched; an id that is not there
        // changes nothing.
        foreach (List<string> kits in GetAllChosenKits(carId).Values) kits.Remove(shopId);
    }

    /// <summary>Of all kits that the player has not bought for these cars.</summary>
    public float CostOfMissing(CarsDB cars, IEnumerable<ECarID> ids) => ids.Sum(id => cars.KitsOf(id).kitsShopDb.shopMeta
        .Where(item => KitsSaves.savesPerCar.GetValueOrDefault(id)?.states.GetValueOrDefault(item.Key)?.isPurchased != true).Sum(item => item.Value.price));
}
