/*
 * Holds the catalogue of vinyls by id, prices them by category and finds their pictures. An entry
 * may leave its assetPath empty; CacheToDict then writes the id into it. LoadSprite for an entry
 * uses assetPath as it stands, so it needs that step done before. Check accepts both forms and
 * works before or after it.
 */
namespace Kestrum;

/// <summary>One vinyl of the catalogue.</summary>
[Authored]
public sealed class VinylMetaData
{
    /// <summary>Of its picture; when empty, the vinyl's id is the path.</summary>
    public string assetPath = "";
    public int assetIndex;
    public EVinylCategory category;
}

/// <summary>All vinyls there are, by id; see content/vinyls/catalogue.jsonc.</summary>
public sealed class VinylsDB : Asset, IChecked
{
    public static readonly Dictionary<EVinylCategory, int> Costs = new()
    {
        [EVinylCategory.BWSimple] = 2500, [EVinylCategory.BWOrnament] = 5000, [EVinylCategory.BWIllustrations] = 10000, [EVinylCategory.BWPremium] = 25000,
        [EVinylCategory.Race] = 15000, [EVinylCategory.Logo] = 5000, [EVinylCategory.Premium] = 25000, [EVinylCategory.Equalizer] = 10000,
    };

    public Dictionary<string, VinylMetaData> vinylsData = [];

    /// <summary>
    /// A category without an entry in Costs, such as Colored, costs 0.
    /// </summary>
    public static int GetCost(EVinylCategory category) => Costs.GetValueOrDefault(category);

    /// <summary>Null when there is no such picture.</summary>
    public static Sprite? LoadSprite(string path) => Stage.Current.Content.Has<Sprite>(path) ? Stage.Current.Content.Asset<Sprite>(path) : null;

    public static Sprite? LoadSprite(VinylMetaData meta) => LoadSprite(meta.assetPath);

    public VinylMetaData? GetMeta(string id) => vinylsData.GetValueOrDefault(id);

    public void CacheToDict()
    {
        // Changes the entries, not the dictionary, so the loop stays valid; a second run finds
        // nothing left to fill.
        foreach ((string id, VinylMetaData meta) in vinylsData)
            if (meta.assetPath == "") meta.assetPath = id;
    }

    public void Check(Complaints complaints)
    {
        foreach ((string id, VinylMetaData meta) in vinylsData)
            if (!complaints.Content.Has<Sprite>(meta.assetPath == "" ? id : meta.assetPath)) complaints.Add("vinylsData", $"'{id}' has no picture; draw one with art/print/vinyls.py or name it in assetPath");
    }
}
