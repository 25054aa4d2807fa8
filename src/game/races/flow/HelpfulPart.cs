namespace Kestrum;

/// <summary>What the kit shop has for a car that is too slow where one only has to be fast.</summary>
public static class HelpfulPart
{
    /// <summary>Of all that the player can pay for, what helps most; null when there is nothing.</summary>
    public static string? Find(GameWorld world, ECarID car)
    {
        if (car == ECarID.FirstRaceTutorCar || !world.carsDb.kitsShops.TryGetValue(car, out KitsShopDB? shop)) return null;
        Dictionary<string, ModifiersPack> packs = Stage.Current.Content.Asset<CarStatsDB>(CarStatsDB.File).modPacks;
        (string? best, float most) = (null, 0);
        foreach ((string id, BodyKitsItemData item) in shop.shopMeta)
        {
            if (item.price > world.purse.Money || !packs.TryGetValue(item.modifierContainerID, out ModifiersPack? pack) || world.kitsDataService.GetKitData(car, id).isPurchased) continue;
            float helps = pack.modifiers.Where(static modifier => modifier.statType is EStatType.Speed or EStatType.Acceleration).Sum(static modifier => modifier.modValue);
            if (helps > most) (best, most) = (item.name, helps);
        }
        return best;
    }
}
