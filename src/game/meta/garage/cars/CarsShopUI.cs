namespace Kestrum;

/// <summary>All cars in a row: first the player's own, then the others by price.</summary>
public sealed class CarsShopUI : Component
{
    [Authored] OptionsPickUI<PictureCell> optionsPicker = new();
    [Authored] ScrollView line = null!;
    [Authored] Dictionary<ECarID, Sprite> pictures = [];

    /// <summary>In the order of <see cref="ECarSelectionCategory"/>, beginning with all.</summary>
    [Authored] List<Toggle> categories = [];

    /// <summary>Goes on to the next of the texts, which name what is shown.</summary>
    [Authored] MyButton filter = null!;
    [Authored] LocalizedTextPrinter filterName = null!;

    /// <summary>Says that there is none.</summary>
    [Authored] SceneObject nothing = null!;

    static readonly (string Text, Func<ECarOffer, bool> Shows)[] filters =
        [("cars_every", static _ => true), ("cars_owned", static offer => offer == ECarOffer.Yours), ("cars_not_owned", static offer => offer != ECarOffer.Yours)];

    // The photos were taken in the evening sun, and in the haze that is warm, too.
    static readonly Color sun = new(1.5f, 1.3f, 1.25f), haze = new(0.18f, 0.13f, 0.05f);

    GameWorld world = null!;
    int currentFilter;
    bool isFilling;

    /// <summary>To be looked at: by a click, or by the keys going there.</summary>
    public event Action<ECarID>? OnNewCarChosen;

    /// <summary>A key was pressed on the one that is chosen already.</summary>
    public event Action? Confirmed;

    public ECarID CarId { get; private set; }

    public void Show(GameWorld world, ECarID carId)
    {
        (this.world, CarId) = (world, carId);
        Refresh();
        FocusOnCurrentSelected();
    }

    /// <summary>After something has been bought, built or chosen to be seen.</summary>
    public void Refresh()
    {
        isFilling = true;
        Focus focus = Stage.Interface.Focus;
        // After any click, they go on among the cars.
        bool hadKeys = !focus.IsVisible || focus.Control?.Object.Get<PictureCell>() is { } focused && optionsPicker.allOptions.Contains(focused);
        optionsPicker.OnDisable();
        filterName.TranslatePrintNow(filters[currentFilter].Text);
        int category = Math.Max(categories.FindIndex(static tab => tab.IsOn), 0);
        // The cars are in the order of their prices. To sort them anew would hold up the screen when it opens first.
        foreach (ECarOffer offer in (ECarOffer[])[ECarOffer.Yours, ECarOffer.ForSale, ECarOffer.Later])
            foreach ((ECarID id, CarMetaData car) in world.carsDb.meta)
                if (filters[currentFilter].Shows(offer) && car is { visibleInShop: true, selectableInShop: true } && (category == 0 || (int)car.category == category) && CarOffers.StateOf(world, id) == offer) Add(id, car, offer);
        nothing.Active = optionsPicker.allOptions.Count == 0;
        // The cells are others now, and keys must not land on a button that buys.
        if (hadKeys && optionsPicker.allOptions.Count > 0) focus.Take(((PictureCell?)optionsPicker.currentSelected ?? optionsPicker.allOptions[0]).Object.Get<Button>());
        isFilling = false;
        StartRoutine(ShowChosen());
    }

    void Add(ECarID id, CarMetaData car, ECarOffer offer)
    {
        PictureCell cell = optionsPicker.AddOneCell(0);
        (cell.ID, cell.IntID, cell.Object.Name) = (id.ToString(), (int)id, id.ToString());
        CarData own = CarsDataService.GetCarData(world, id)!;
        float progress = own.progress;
        bool isReady = offer == ECarOffer.Yours && progress >= 1;
        cell.Show(pictures[id], car.ShortName, offer switch
        {
            ECarOffer.ForSale => car.purchaseCost.ToString("N0", RLM.Culture),
            ECarOffer.Yours when !isReady => RLM.Percent(CarData.PercentOf(progress)),
            _ => "",
        });
        cell.ShowPaint(PaintOf(own.bodyColor, ""), InSun(own.bodyColor.color));
        cell.ShowAccent(PaintOf(own.hoodColor, "_hood"), InSun(own.hoodColor.color));
        cell.ShowState(isLocked: offer == ECarOffer.Later, isOwned: isReady);
        cell.OnSelected -= Confirm;
        cell.OnSelected += Confirm;
        if (id == CarId) optionsPicker.SetSelected(cell);

        Sprite? PaintOf(CarPartColor chosen, string part) =>
            offer == ECarOffer.Yours && chosen.hasBeenPainted ? Stage.Content.Asset<Sprite>($"ui/cars/paint/{id.ToString().ToLowerInvariant()}{part}") : null;
    }

    /// <summary>What is too bright for the picture keeps its own hue: cut off one by one, red and green would make orange yellow.</summary>
    static Color InSun(Color paint)
    {
        Vector3 own = new(paint.R, paint.G, paint.B), lit = own * new Vector3(sun.R, sun.G, sun.B) + new Vector3(haze.R, haze.G, haze.B);
        float most = MostOf(lit);
        if (most > 1) lit = Vector3.Lerp(lit / most, own / MostOf(own), Math.Min((most - 1) * 3, 1));
        return new Color(lit.X, lit.Y, lit.Z);
    }

    static float MostOf(Vector3 color) => MathF.Max(color.X, MathF.Max(color.Y, color.Z));

    public void FocusOnCurrentSelected()
    {
        if (optionsPicker.currentSelected is PictureCell cell) Stage.Interface.Focus.Take(cell.Object.Get<Button>());
    }

    /// <summary>The chosen one's neighbors.</summary>
    public ECarID[] Beside
    {
        get
        {
            int chosen = optionsPicker.allOptions.FindIndex(cell => cell.IntID == (int)CarId);
            return [.. new[] { chosen + 1, chosen - 1 }.Where(place => place >= 0 && place < optionsPicker.allOptions.Count).Select(place => (ECarID)optionsPicker.allOptions[place].IntID)];
        }
    }

    /// <summary>As if he had clicked it; for demos and cheats too.</summary>
    public void Choose(ECarID carId) => optionsPicker.Select(carId.ToString());

    protected override void OnEnabled()
    {
        optionsPicker.OnSelectedNew += OnPicked;
        filter.AddMainCallback(NextFilter);
        foreach (Toggle category in categories) category.Changed.Add(OnCategory);
        Stage.Interface.Focus.Changed += OnFocus;
    }

    protected override void OnDisabled()
    {
        optionsPicker.OnSelectedNew -= OnPicked;
        filter.RemoveMainCallback(NextFilter);
        foreach (Toggle category in categories) category.Changed.Remove(OnCategory);
        Stage.Interface.Focus.Changed -= OnFocus;
    }

    void OnPicked()
    {
        if (optionsPicker.currentSelected is not PictureCell cell) return;
        CarId = (ECarID)cell.IntID;
        line.Show(cell.Object.Get<Rect>()!);
        OnNewCarChosen?.Invoke(CarId);
    }

    // Keys choose by going there, so a key on the cell means the next step.
    void OnFocus(Control? control)
    {
        if (isFilling || !Stage.Interface.Focus.IsVisible || control?.Object.Get<PictureCell>() is not { } cell || !optionsPicker.allOptions.Contains(cell)) return;
        if (cell != optionsPicker.currentSelected) optionsPicker.Select(cell);
    }

    // New cells have their places in the next frame.
    IEnumerator<Wait> ShowChosen()
    {
        yield return Wait.Frame;
        if (optionsPicker.currentSelected is PictureCell cell) line.Show(cell.Object.Get<Rect>()!);
    }

    void Confirm(ISelectableCell cell)
    {
        if (Stage.Interface.Focus.IsVisible && cell == optionsPicker.currentSelected) Confirmed?.Invoke();
    }

    void NextFilter()
    {
        currentFilter = (currentFilter + 1) % filters.Length;
        ShowOthers();
    }

    void OnCategory(bool isOn)
    {
        if (isOn) ShowOthers();
    }

    /// <summary>What stands in the room is always one of those in the line.</summary>
    void ShowOthers()
    {
        Refresh();
        if (optionsPicker.currentSelected != null || optionsPicker.allOptions.Count == 0) return;
        optionsPicker.Select(optionsPicker.allOptions.Find(cell => cell.IntID == (int)world.Data.gpd.carId) ?? optionsPicker.allOptions[0]);
        // Keys stand on the first one by now, which would look chosen, too.
        if (Stage.Interface.Focus.Control?.Object.Get<PictureCell>() != null) FocusOnCurrentSelected();
    }
}
