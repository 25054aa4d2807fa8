/*
 * Holds the goods under their ids and gives them out by id or by shop page, while the check
 * complains of entries that lack texts, a page, contents or a clear way to pay.
 */
namespace Kestrum;

/// <summary>Everything that the shop sells, by id; see content/shop/goods.jsonc.</summary>
public sealed class ShopItemsDB : Asset, IChecked
{
    public const string File = "shop/goods";

    public Dictionary<string, ShopContent> content = [];

    public ShopContent? GetContent(string id)
    {
        if (!content.TryGetValue(id, out ShopContent? good)) return null;
        // The id is not authored but copied from the key here, so a good taken straight from the
        // dictionary may still have an empty one.
        good.id = id;
        return good;
    }

    public IEnumerable<ShopContent> On(EShopPage page) => content.Keys.Select(id => GetContent(id)!).Where(good => good.page == page);

    void IChecked.Check(Complaints complaints)
    {
        foreach ((string id, ShopContent good) in content)
        {
            RLM.CheckText(complaints, nameof(content), id);
            if (good.page == EShopPage.Packs) RLM.CheckText(complaints, nameof(content), $"{id}_about");
            if (good.page == EShopPage.None) complaints.Add(nameof(content), $"'{id}' lies on no page of the shop");
            if (good.rewards.Count == 0) complaints.Add(nameof(content), $"'{id}' has nothing in it");
            // Exactly one must hold: an ad good priced 50 and a plain good priced 0 both draw the
            // complaint.
            if (good.ForAds == good.price > 0) complaints.Add(nameof(content), $"'{id}' needs either a price or the mode 'ads'");
            foreach (EShopItemType type in good.rewards.Keys) RLM.CheckText(complaints, nameof(content), $"good_{type}");
        }
    }
}
