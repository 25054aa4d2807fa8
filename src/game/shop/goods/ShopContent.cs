namespace Kestrum;

/// <summary>How something is paid for.</summary>
public enum ShopItemMode { Default, Ads }

/// <summary>Something that the shop sells.</summary>
[Authored]
public sealed class ShopContent
{
    const float Dear = 20_000;

    public EShopPage page;
    public float price;
    public ShopItemMode mode;
    public Sprite icon = null!;

    /// <summary>Of packs: they are shown large.</summary>
    public Sprite? photo;

    /// <summary>What is in it, and how much of it.</summary>
    public Dictionary<EShopItemType, float> rewards = [];

    /// <summary>The key of its name, too.</summary>
    [NotAuthored] public string id { get; internal set; } = "";

    public bool ForAds => mode == ShopItemMode.Ads;

    /// <summary>What stays for good is bought once.</summary>
    public bool IsForGood => rewards.Keys.Any(static type => type >= EShopItemType.NoAdsPlus);

    /// <summary>An evening's money or more: a stray click must not spend it.</summary>
    public bool IsDear => price >= Dear;

    public Reward Countable => new()
    {
        money = Amount(EShopItemType.Money), hints = Amount(EShopItemType.Hints), energy = (int)Amount(EShopItemType.Fuel), autoAssemble = (int)Amount(EShopItemType.AutoAssemble),
    };

    /// <summary>A line for each thing.</summary>
    public string Inside => string.Join('\n', rewards.Select(static item => RLM.TranslateInsert($"good_{item.Key}", AmountOf(item.Key, item.Value))));

    float Amount(EShopItemType type) => rewards.GetValueOrDefault(type);

    static string AmountOf(EShopItemType type, float amount) =>
        (type == EShopItemType.PermanentStatsBoost ? MathF.Round((amount - 1) * 100) : amount).ToString("N0", RLM.Culture);
}
