/*
 * Lets the player look through a shelf's wares, pay for one and receive it. Show reads the lists
 * once, Fill lays one of them out in cells, and Choose marks a ware, prices it and has the shelf
 * present it. Purchase takes the money, or asks a sponsor when it does not reach, and Grant closes
 * the screen and has the shelf give the ware. The index current counts in both wares and cells, so
 * the two must stay in the same order.
 */
namespace Kestrum;

/// <summary>Shows what there is, takes the money, and hands it over.</summary>
public sealed class PartSelectionMenu : HandsOnScreen, IEveryFrame
{
    [Handed] readonly GameWorld world = null!;
    readonly List<PictureCell> cells = [];

    [Authored] LocalizedTextPrinter titleTxt = null!, aboutTxt = null!;
    [Authored] Label chosenTxt = null!, purchaseTxt = null!;
    [Authored] MyButton purchaseBtn = null!, closeBtn = null!;
    [Authored] SceneObject list = null!, categories = null!, takeKey = null!;
    [Authored] List<Toggle> tabs = [];
    [Authored] Template cell = null!;
    [Authored] StatsUIUpdater owned = null!;

    /// <summary>It is as high as two rows; a single one leaves more of the picture.</summary>
    [Authored] Rect panel = null!;
    [Authored] int columns = 8;
    [Authored] float twoRows = 500, oneRow = 332;

    IPartShelf shelf = null!;
    IReadOnlyList<IReadOnlyList<Ware>> all = [];
    IReadOnlyList<Ware> wares = [];
    int current;
    /// <summary>
    /// What the purse held when the price was last shown; EveryFrame compares it to notice a
    /// change.
    /// </summary>
    float money;

    /// <summary>Who pays when the money does not reach.</summary>
    string? Sponsor => shelf.Sponsor is { } placement && (Sponsors.OfferThemselves || Sponsors.HavePromised(placement)) ? placement : null;

    /// <summary>None for what he can still take.</summary>
    string? PlaceOf(Ware ware) => player is { } buyer ? shelf.PlaceOf(ware, buyer) : null;

    /// <summary>
    /// Null while the list is empty, as it is before the first Fill: 0 &lt; 0 fails.
    /// </summary>
    Ware? Chosen => current < wares.Count ? wares[current] : null;

    public void Show(IPartShelf shelf, PlayerController player)
    {
        (this.shelf, all) = (shelf, shelf.Wares);
        Open(player);
        owned.Init(player.world);
        titleTxt.TranslatePrintNow(shelf.Title);
        categories.Active = all.Count > 1;
        if (categories.Active) tabs[0].SetQuietly(true);
        Fill(all[0]);
    }

    /// <summary>Keys choose by going there. A sponsor may have paid meanwhile.</summary>
    public void EveryFrame(float seconds)
    {
        if (money != world.purse.Money) ShowPrice();
        if (Stage.Interface.Focus.Control is not { } focused || focused.Object.Parent != list) return;
        for (int i = 0; i < wares.Count; i++)
            if (i != current && cells[i].Object == focused.Object)
            {
                // Only for a cell that is not chosen yet. Otherwise the shelf would be told to
                // present the same ware again in every frame, and a CarPartProvider destroys and
                // rebuilds its model each time.
                Choose(i);
                return;
            }
    }

    protected override void OnCreated()
    {
        purchaseBtn.AddMainCallback(Purchase);
        closeBtn.AddMainCallback(Close);
        for (int i = 0; i < tabs.Count; i++)
        {
            // A copy for each tab, because the callbacks would otherwise share i, which has run
            // past the last tab by the time one is called.
            int tab = i;
            tabs[i].Changed.Add(isOn => { if (isOn && tab < all.Count) Fill(all[tab]); });
        }
    }

    protected override void OnDisabled()
    {
        // However the screen goes away, the shelf clears its model and close view here. There is
        // no shelf yet if this happens before the first Show.
        base.OnDisabled();
        shelf?.Present(null);
    }

    void Fill(IReadOnlyList<Ware> wares)
    {
        this.wares = wares;
        // With 8 columns, 8 wares fit the low panel and a ninth needs the high one.
        panel.Size = panel.Size with { Y = wares.Count > columns ? twoRows : oneRow };
        // Cells are only ever added, never removed or moved, so the number each was made with
        // stays its index. Those beyond the list are switched off and wait for a longer one.
        for (int i = cells.Count; i < wares.Count; i++) cells.Add(NewCell(i));
        for (int i = 0; i < cells.Count; i++)
        {
            cells[i].Object.Active = i < wares.Count;
            if (i >= wares.Count) continue;
            cells[i].Show(wares[i].Picture, wares[i].Name, wares[i].Note);
            cells[i].ShowState(isLocked: false, PlaceOf(wares[i]) != null);
        }
        // Chosen before it gets the focus, so that EveryFrame finds the focused cell already
        // current.
        Choose(0);
        Stage.Interface.Focus.Take(cells[0].Object.Get<Button>());
    }

    PictureCell NewCell(int number)
    {
        PictureCell made = cell.Spawn<PictureCell>(list)!;
        made.OnSelected += _ =>
        {
            // Both are read before Choose and Take change them. Read later, wasChosen would always
            // be true, and the first press on a cell would buy.
            bool byKey = Stage.Interface.Focus.IsVisible, wasChosen = number == current;
            if (!wasChosen) Choose(number);
            // Keys have chosen by going there. After a click the next one means the button.
            if (byKey && wasChosen) Purchase();
            else if (!byKey && purchaseBtn.Object.Active) Stage.Interface.Focus.Take(purchaseBtn.Object.Get<Button>());
        };
        return made;
    }

    void Choose(int number)
    {
        current = number;
        for (int i = 0; i < cells.Count; i++) cells[i].Highlight(i == number);
        if (Chosen is not { } ware) return;
        chosenTxt.Object.Active = ware.Name != "";
        aboutTxt.TranslatePrintNow(PlaceOf(ware) ?? shelf.About);
        ShowPrice();
        shelf.Present(ware);
    }

    void ShowPrice()
    {
        money = world.purse.Money;
        if (Chosen is not { } ware) return;
        purchaseBtn.Object.Active = takeKey.Active = PlaceOf(ware) == null;
        // With 500 in the purse and a price of 800 a sponsor is needed. If there is one, the
        // button offers his help and the price moves beside the name; if not, the button keeps the
        // price but looks disabled.
        bool canPay = money >= ware.Price, isHelped = !canPay && Sponsor != null;
        string price = ware.Price.ToString("N0", RLM.Culture);
        chosenTxt.Text = isHelped ? $"{ware.Name}   {price}" : ware.Name;
        purchaseTxt.Text = ware.Price == 0 ? RLM.Translate("shelf_take") : isHelped ? RLM.Translate("shelf_sponsor") : RLM.TranslateInsert("shelf_buy", price);
        purchaseBtn.SetColorInteractable(canPay || isHelped);
    }

    void Purchase()
    {
        // Asked again although the button is hidden for such wares: a key pressed on the chosen
        // cell comes here without the button.
        if (Chosen is not { } ware || player is not { } buyer || PlaceOf(ware) != null) return;
        if (world.purse.TryPay(ware.Price, ware.Name))
        {
            if (ware.Price > 0) world.asmSounds?.PlayPurchased();
            Grant(shelf, ware, buyer);
        }
        else if (Sponsor is { } placement)
        {
            // He gets it also when he has turned away from the shelf meanwhile.
            IPartShelf asked = shelf;
            Sponsors.Ask(placement, buyer, () => Grant(asked, ware, buyer));
        }
        else Refusal.Money(world, ware.Name, ware.Price);
    }

    /// <summary>
    /// The parameter hides the field on purpose of the call: the ware comes from the shelf where it
    /// was asked for, whatever the menu shows by then. The screen closes first, so the shelf has
    /// put its model away before it gives.
    /// </summary>
    void Grant(IPartShelf shelf, Ware ware, PlayerController buyer)
    {
        Close();
        shelf.Give(ware, buyer);
    }
}
