namespace Kestrum;

/// <summary>The screen of the kit shop: what there is below, and at the right what the chosen one does to the car and what it costs.</summary>
public sealed class BodyKitsMenu : Component
{
    public BodyKitsUI kitsUI = null!;
    public MyButton returnBtn = null!, purchaseBtn = null!, useCouponBtn = null!, fitBtn = null!, wheelSettingsBtn = null!;

    /// <summary>For the first part of a visit that he cannot pay alone, below its price.</summary>
    public SponsorLine sponsorBtn = null!;

    /// <summary>How each kind is looked at.</summary>
    public Dictionary<EKitCategory, KitView> views = [];

    [Authored] StatsUIUpdater statsUpdater = null!;
    [Authored] CarStatsWidget stats = null!;
    [Authored] Label kitName = null!, about = null!, price = null!, coupons = null!;

    /// <summary>Where it is now, and for what is not his yet what buying it means.</summary>
    [Authored] LocalizedTextPrinter whereItIs = null!;

    /// <summary>Below: the keys that buy, or lead to where it is fitted; the second one pays with a coupon, or leads to how wheels stand.</summary>
    [Authored] SceneObject buyKey = null!, secondKey = null!;
    [Authored] LocalizedTextPrinter buyWord = null!, secondWord = null!;

    /// <summary>What becomes of a sponsor's half.</summary>
    [Authored] SceneObject halved = null!;

    /// <summary>What a sponsor is asked for.</summary>
    public const string HalfPrice = "bodykits_discount";

    readonly StatChangeData change = new();
    readonly List<string> added = new(1);
    GameWorld world = null!;
    KitShop shop = null!;
    string? offeredFor;

    /// <summary>A sponsor halves the price. Otherwise, for who cannot pay at all, enough of them bring the kit.</summary>
    public bool SponsorHalves { get; private set; }

    /// <param name="tried">What he had on when he went to another page.</param>
    public void Show(GameWorld world, KitShop shop, string? tried)
    {
        (this.world, this.shop) = (world, shop);
        (Object.Active, offeredFor) = (true, null);
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        statsUpdater.Init(world);
        kitsUI.ShowShop(shop, tried);
        PleaseUpdate();
    }

    public void Hide() => Object.Active = false;

    public void PleaseUpdate()
    {
        string? kit = kitsUI.CurrentKit;
        EKitCategory category = kitsUI.CurrentCategory;
        kitName.Text = RLM.TranslateName(kit == null ? kitsUI.NameOfNone : shop.Items[kit].name);
        about.Text = kit == null ? RLM.TranslateInsert(shop.IsCarComplete ? "kits_for" : "kits_for_unfinished", world.carsDb.meta[shop.CarId].viewName) : DescriptionOf(shop.Items[kit]);
        ShowStats(kit, category);

        bool isForSale = kit != null && !shop.IsOwned(kit);
        purchaseBtn.Object.Active = isForSale;
        wheelSettingsBtn.Object.Active = category == EKitCategory.Wheels;
        int count = isForSale ? shop.CouponsFor(kit!) : 0;
        useCouponBtn.Object.Active = count > 0;
        wheelSettingsBtn.Object.Get<Shortcut>()!.Enabled = count == 0;
        secondKey.Active = count > 0 || wheelSettingsBtn.Object.Active;
        secondWord.TranslatePrintNow(count > 0 ? "kits_key_coupon" : "tuning_stance");
        coupons.Text = $"{count}";
        ShowSponsor(isForSale ? kit : null);
        if (isForSale) price.Text = RLM.TranslateInsert("cars_buy", shop.PriceOf(kit!).ToString("N0", RLM.Culture));
        bool isOff = shop.IsOff(category);
        fitBtn.Object.Active = !isForSale && isOff;
        buyKey.Active = isForSale || isOff;
        buyWord.TranslatePrintNow(isForSale ? "kits_key_buy" : "race_to_workshop");
        whereItIs.Object.Active = isForSale || isOff || shop.ChosenOf(category) != null || shop.HasStock(category);
        string words = whereItIs.TranslatePrintNow(isForSale ? shop.IsNeededToDrive(kit!) ? "kits_to_drive" : "kits_to_fit" : isOff ? "kits_waiting" : "kits_worn");
        // While he looks at what the car came with, something else is paid for and waits.
        if (kit == null && shop.IsWaiting(category)) whereItIs.textView.Text = $"{RLM.TranslateName(shop.Items[shop.ChosenOf(category)!].name)}: {words}";
        kitsUI.PleaseUpdate();
    }

    public void FocusMainButton()
    {
        MyButton main = purchaseBtn.Object.Active ? purchaseBtn : fitBtn.Object.Active ? fitBtn : wheelSettingsBtn;
        if (main.Object.Active) Stage.Interface.Focus.Take(main.Object.Get<Button>());
    }

    /// <summary>The car as it is now, and as it would be.</summary>
    void ShowStats(string? kit, EKitCategory category)
    {
        added.Clear();
        if (kit != null) added.Add(kit);
        world.carStatsService.AddKitsModifiersForPurchaseKitDisplay(shop.CarId, change, added, category);
        stats.Show(world.carStatsService.GetStatsConfig(shop.CarId), change.addedKits.stats, change.purchasedKits.stats);
    }

    void ShowSponsor(string? kit)
    {
        bool isDiscounted = world.Data.bonusData.CurrentBodykitsDiscount > 0;
        halved.Active = kit != null && isDiscounted;
        float price = kit == null ? 0 : shop.PriceOf(kit), half = price * world.economy.bodykitsAdsDiscount;
        SponsorHalves = !isDiscounted && world.purse.Money >= price - half;
        if (kit != null && !isDiscounted && world.purse.Money < price && (Sponsors.OfferThemselves || Sponsors.HavePromised(HalfPrice))) offeredFor ??= kit;
        if (kit == null || isDiscounted || kit != offeredFor)
        {
            sponsorBtn.Off();
            return;
        }
        (int heard, int wanted) = shop.CardsFor(kit);
        sponsorBtn.Show(SponsorHalves ? $"+{half.ToString("N0", RLM.Culture)}" : $"{heard}/{wanted}", isOffered: true);
    }

    string DescriptionOf(BodyKitsItemData item)
    {
        if (item.category != EKitCategory.Nitro) return RLM.Translate($"{item.name}_about");
        (float push, float seconds) = world.carStatsService.GetNitro((int)item.tier);
        return RLM.TranslateInsert2("kits_nitro_about", $"{(int)item.tier} × {seconds:0}", $"{push * 100 - 100:0}");
    }
}

/// <summary>How something on the car is looked at: from where, with what open.</summary>
[Authored]
public sealed class KitView
{
    /// <summary>The place that is looked at; none for the whole car.</summary>
    public string at = "";

    /// <summary>Of the camera: round it, from above, its distance from the car, and up.</summary>
    public Vector4 from;

    /// <summary>The same where what opens stands over the place like a roof, as the back of an estate does.</summary>
    public Vector4? fromBelow;
    public List<string> opens = [];

    /// <summary>Places that would hide it.</summary>
    public List<string> without = [];
}
