namespace Kestrum;

/// <summary>The shop: shelves on the left, and a page of the notebook for what lies on the chosen one.</summary>
public sealed class ShopUI : ShopScreen
{
    [Authored] Dictionary<EShopPage, Toggle> shelves = [];
    [Authored] List<ShopUICell> goods = [], packs = [];
    [Authored] SceneObject goodsPage = null!, packsPage = null!;

    /// <summary>Leads to what goes on the car. At work it leads nowhere, and nobody sees it.</summary>
    [Authored] SceneObject partsPage = null!;

    /// <summary>What the shelf is good for, in a line.</summary>
    [Authored] LocalizedTextPrinter about = null!;

    /// <summary>How much the player has of what lies there.</summary>
    [Authored] Dictionary<EShopPage, SceneObject> stock = [];

    [Authored] PlayerMessages messages = null!;
    [Authored] SceneObject holdHint = null!, buyHint = null!;

    EShopPage page;

    [NotAuthored] public Action<ShopContent>? PurchaseCallback { get; set; }

    public override void Open(GameWorld world)
    {
        base.Open(world);
        GarageWay.ShowThoseThatLeadSomewhere(partsPage);
        bool hasParts = FirstWay != null;
        if (hasParts) partsPage.Get<ShopWays>()!.Show(world);
        shelves[EShopPage.Parts].Object.Active = hasParts;
        page = HeroUtils.ShopPage != EShopPage.None ? HeroUtils.ShopPage : hasParts ? EShopPage.Parts : EShopPage.Hints;
        // Whoever has plenty of tea does not think of it.
        shelves[EShopPage.Energy].Object.Active = page == EShopPage.Energy || world.Data.IsEnergyLow;
        shelves[page].IsOn = true;
        ShowPage(page);
        Stage.Interface.Focus.Take(shelves[page]);
    }

    public void Refresh()
    {
        foreach (ShopUICell cell in page == EShopPage.Packs ? packs : goods)
            if (cell.Object.Active) cell.Refresh(World.shopService);
    }

    public void ShowResult(ShopContent good, EPurchaseResult result)
    {
        switch (result)
        {
            case EPurchaseResult.Success: ShowGained(good.icon, good.IsForGood ? RLM.Translate(good.id) : good.Inside); break;
            case EPurchaseResult.NotEnoughMoney:
                Say("msg_not_enough_money");
                SoundManager.Inst?.Play(World.audioClipsDb.refused, loop: false);
                break;
            case EPurchaseResult.AlreadyPurchased: Say("msg_already_yours"); break;
            // Whoever has sent one away knows why he got nothing.
            case EPurchaseResult.Failed when AdsManager.instance is { OneHasTime: false }: Say("prompt_failed_ads"); break;
        }
        Refresh();
    }

    void Say(string text)
    {
        HideGained();
        messages.ClearQueueAndView();
        messages.PrintLocalized(new PrintMsgArgs(text, 3, 0));
    }

    protected override void OnCreated()
    {
        foreach ((EShopPage shelf, Toggle toggle) in shelves)
        {
            toggle.Changed.Add(isOn =>
            {
                if (!isOn || shelf == page || !Object.ActiveInTree || World == null) return;
                // Whoever comes by with the arrows may want the one after it.
                if (Stage.Interface.Focus.Control == toggle) ShowPage(shelf);
                else GoTo(shelf);
            });
            toggle.PressedAgain.Add(() => GoTo(shelf));
        }
        foreach (ShopUICell cell in goods.Concat(packs)) cell.btn.AddMainCallback(() => PurchaseCallback?.Invoke(cell.content));
        // Nobody should hold a button for a refusal.
        foreach (ShopUICell cell in goods.Concat(packs)) cell.btn.Object.Get<HoldButton>()!.OnDown += () => { if (cell.content.IsDear && !World.shopService.CanAfford(cell.content)) PurchaseCallback?.Invoke(cell.content); };
    }

    Control? FirstWay => partsPage.Children.Select(static line => line.FindBelow("go")).FirstOrDefault(static way => way is { Active: true })?.Get<Button>();

    /// <summary>Keys go on with the first thing that lies there.</summary>
    void GoTo(EShopPage shelf)
    {
        ShowPage(shelf);
        Focus focus = Stage.Interface.Focus;
        if (focus.IsVisible || focus.Control != shelves[shelf]) focus.PointAt(shelf == EShopPage.Parts ? FirstWay : (shelf == EShopPage.Packs ? packs : goods)[0].btn.Object is { ActiveInTree: true } first ? first.Get<Control>() : shelves[shelf]);
    }

    void ShowPage(EShopPage shelf)
    {
        page = shelf;
        bool hasPacks = shelf == EShopPage.Packs, hasGoods = !hasPacks && shelf != EShopPage.Parts;
        (partsPage.Active, goodsPage.Active, packsPage.Active) = (shelf == EShopPage.Parts, hasGoods, hasPacks);
        about.TranslatePrintNow($"shop_{shelf}_about".ToLowerInvariant());
        foreach ((EShopPage kind, SceneObject owned) in stock) owned.Active = kind == shelf;
        List<ShopUICell> cells = hasPacks ? packs : goods;
        ShopContent[] there = [.. World.shopService.Goods.On(shelf).Where(static good => Sponsors.AreKnown || !good.rewards.ContainsKey(EShopItemType.NoAdsPlus))];
        for (int i = 0; i < cells.Count; i++)
        {
            cells[i].Object.Active = i < there.Length;
            if (i < there.Length) cells[i].Show(there[i], World.shopService);
        }
        bool isDear = there is [{ IsDear: true }, ..];
        (holdHint.Active, buyHint.Active) = (isDear, hasGoods && !isDear && cells[0].btn.Object.Active);
    }
}
