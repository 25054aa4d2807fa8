/*
 * Fills a grid with the vinyls of one category that pass the ownership filter, and turns picks and
 * purchases into events for its listeners. Show must come first, since it makes the service that
 * Refresh, OnPicked and TryPurchase ask about ownership and price. A new tab or filter leads to
 * Refresh, which builds the cells again and ends in ShowPrice. An owned pick raises OnClickedCell,
 * another one OnLookedAt, and a successful purchase ends in OnClickedCell as well.
 */
namespace Kestrum;

/// <summary>The catalogue, a category at a time. What the player owns he takes with a click; the rest has a price.</summary>
public sealed class VinylsShopUI : Component
{
    [Handed] readonly GameWorld world = null!;
    [Authored] OptionsPickUI<PictureCell> cells = new();

    /// <summary>In the order of <see cref="EVinylCategory"/>.</summary>
    [Authored] List<Toggle> categories = [];
    [Authored] MyButton purchaseBtn = null!, useCouponBtn = null!, filter = null!;
    [Authored] LocalizedTextPrinter cost = null!, filterName = null!;

    /// <summary>
    /// Refresh tests these by position: 1 leaves out what isn't owned, 2 what is. A new order here
    /// needs a change there.
    /// </summary>
    static readonly string[] filters = ["vinyls_all", "vinyls_owned", "vinyls_not_owned"];

    VinylsPurchaseService service = null!;
    int currentFilter;

    /// <summary>The last one that he paid for, until it is on the car.</summary>
    [NotAuthored] public string? New { get; set; }

    /// <summary>One that he owns.</summary>
    public event Action<string>? OnClickedCell;

    /// <summary>One that he thinks about and does not own; null when he does so no longer.</summary>
    public event Action<string?>? OnLookedAt;

    public string? Selected => (cells.currentSelected as PictureCell)?.ID;

    /// <summary>Sound bars are light, which only shines through windows.</summary>
    public void Show(bool isForGlass)
    {
        service = new VinylsPurchaseService(world);
        Toggle bars = categories[(int)EVinylCategory.Equalizer];
        bars.Object.Active = isForGlass;
        // The tab for bars is hidden now, so it can't stay the chosen one. Refresh takes the first
        // tab that is on, so index 0 wins.
        if (!isForGlass && bars.IsOn) categories[0].SetQuietly(true);
        Object.Active = true;
        Refresh();
    }

    protected override void OnCreated()
    {
        purchaseBtn.AddMainCallback(() => TryPurchase(isUsingCoupon: false));
        useCouponBtn.AddMainCallback(() => TryPurchase(isUsingCoupon: true));
        filter.AddMainCallback(NextFilter);
    }

    protected override void OnEnabled()
    {
        // Taken here and given back in OnDisabled, so that a shop opened again doesn't handle one
        // pick twice.
        cells.OnSelectedNew += OnPicked;
        foreach (Toggle category in categories) category.Changed.Add(OnCategory);
    }

    protected override void OnDisabled()
    {
        cells.OnSelectedNew -= OnPicked;
        cells.OnDisable();
        foreach (Toggle category in categories) category.Changed.Remove(OnCategory);
    }

    void OnCategory(bool isOn)
    {
        // The tab that goes off reports too; only the one that comes on fills the grid.
        if (isOn) Refresh();
    }

    void NextFilter()
    {
        currentFilter = (currentFilter + 1) % filters.Length;
        Refresh();
    }

    void Refresh()
    {
        cells.OnDisable();
        filterName.TranslatePrintNow(filters[currentFilter]);
        // With no tab on, FindIndex gives -1, which Max turns into the first category.
        var category = (EVinylCategory)Math.Max(categories.FindIndex(static tab => tab.IsOn), 0);
        foreach ((string id, VinylMetaData meta) in world.vinylsDb.vinylsData)
        {
            bool isOwned = service.IsOwned(id);
            if (meta.category != category || currentFilter == 1 && !isOwned || currentFilter == 2 && isOwned) continue;
            // The object is named by what follows the last slash: "vinyls/logo/ferry" gives
            // "ferry". Without a slash LastIndexOf gives -1, and the whole id stays.
            PictureCell cell = cells.AddOneCell(0);
            (cell.ID, cell.Object.Name) = (id, id[(id.LastIndexOf('/') + 1)..]);
            cell.Show(VinylsDB.LoadSprite(meta), isOwned ? "" : VinylsDB.GetCost(category).ToString("N0", RLM.Culture));
            cell.ShowState(isLocked: false, isOwned);
        }
        // This also raises OnLookedAt, so listeners hear after each refill what is selected now.
        ShowPrice();
    }

    void OnPicked()
    {
        // A null selection takes the other branch too, where ShowPrice hides both buttons and
        // passes the null on.
        if (Selected is { } id && service.IsOwned(id))
        {
            cells.NullSelected();
            OnClickedCell?.Invoke(id);
        }
        else
        {
            ShowPrice();
            // The next key pays.
            if (Selected != null) Stage.Interface.Focus.Take(purchaseBtn.Object.Get<Button>());
        }
    }

    void ShowPrice()
    {
        string? id = Selected;
        purchaseBtn.Object.Active = id != null;
        if (id != null) cost.TranslatePrintWithReplace("cars_buy", service.PriceOf(id).ToString("N0", RLM.Culture));
        useCouponBtn.Object.Active = id != null && service.CouponFor(id) != CouponType.None;
        OnLookedAt?.Invoke(id);
    }

    void TryPurchase(bool isUsingCoupon)
    {
        if (Selected is not { } id) return;
        switch (service.TryPurchase(id, isUsingCoupon))
        {
            case EPurchaseResult.Success:
                world.asmSounds?.PlayPurchased();
                world.sceneService.SaveGame();
                // Set before the event, so that listeners already find it. VinylsPage compares it
                // when the vinyl is pressed on, and clears it then.
                New = id;
                OnClickedCell?.Invoke(id);
                break;
            case EPurchaseResult.NotEnoughMoney:
                Refusal.Money(world, RLM.Translate("tuning_vinyls"), service.PriceOf(id));
                break;
        }
    }
}
