namespace Kestrum;

/// <summary>The kits for one car by kind, and before them what the car came with.</summary>
public sealed class BodyKitsUI : Component
{
    const string AsItCame = "as it came";

    [Authored] Dictionary<EKitCategory, Toggle> categories = [];
    [Authored] Dictionary<EKitCategory, Sprite> icons = [];
    [Authored] OptionsPickUI<BodyKitCell> optionsPicker = new();
    [Authored] ScrollView line = null!;

    KitShop shop = null!;
    bool isFilling;

    /// <summary>Another kind is shown, or another kit was chosen: by a click, or by the keys going there.</summary>
    public event Action? OnNewCategory, OnNewChosen;

    /// <summary>A key was pressed on the one that is chosen already.</summary>
    public event Action? Confirmed;

    public EKitCategory CurrentCategory { get; private set; } = EKitCategory.Spoilers;

    /// <summary>None for what the car came with.</summary>
    public string? CurrentKit { get; private set; }

    /// <summary>The key of a text.</summary>
    public string NameOfNone => shop.HasStock(CurrentCategory) ? "kits_none" : "kits_without";

    public void ShowShop(KitShop shop, string? tried)
    {
        this.shop = shop;
        foreach ((EKitCategory category, Toggle tab) in categories) tab.Object.Active = shop.Items.Values.Any(item => item.category == category);
        Fill(tried != null && shop.Items.GetValueOrDefault(tried)?.category == CurrentCategory ? tried : null);
        FocusOnChosen();
    }

    /// <summary>Prices and owners may have changed.</summary>
    public void PleaseUpdate()
    {
        foreach (BodyKitCell cell in optionsPicker.allOptions) Describe(cell);
    }

    public void FocusOnChosen()
    {
        if (optionsPicker.currentSelected is BodyKitCell cell) Stage.Interface.Focus.Take(cell.Object.Get<Button>());
    }

    protected override void OnEnabled()
    {
        optionsPicker.OnSelectedNew += OnOptionPicked;
        foreach (Toggle tab in categories.Values) tab.Changed.Add(OnCategory);
        Stage.Interface.Focus.Changed += OnFocus;
    }

    protected override void OnDisabled()
    {
        optionsPicker.OnSelectedNew -= OnOptionPicked;
        foreach (Toggle tab in categories.Values) tab.Changed.Remove(OnCategory);
        Stage.Interface.Focus.Changed -= OnFocus;
        optionsPicker.OnDisable();
    }

    void OnCategory(bool isOn)
    {
        if (!isOn) return;
        foreach ((EKitCategory category, Toggle tab) in categories)
            if (tab.IsOn)
                CurrentCategory = category;
        // Whoever clicked on a tab goes on among its kits; who walks along the tabs stays there.
        bool isAmongTabs = Stage.Interface.Focus is { IsVisible: true, Control: Toggle };
        Fill();
        if (!isAmongTabs) FocusOnChosen();
        OnNewCategory?.Invoke();
    }

    void Fill(string? tried = null)
    {
        isFilling = true;
        optionsPicker.OnDisable();
        CurrentKit = tried ?? shop.ChosenOf(CurrentCategory);
        Add(AsItCame);
        foreach ((string id, BodyKitsItemData item) in shop.Items)
            if (item.category == CurrentCategory)
                Add(id);
        isFilling = false;
        StartRoutine(ScrollToChosen());
    }

    void Add(string id)
    {
        BodyKitCell cell = optionsPicker.AddOneCell(0);
        (cell.ID, cell.Object.Name) = (id, id);
        Describe(cell);
        cell.OnSelected -= Confirm;
        cell.OnSelected += Confirm;
        if (id == (CurrentKit ?? AsItCame)) optionsPicker.SetSelected(cell);
    }

    void Describe(BodyKitCell cell)
    {
        bool isKit = cell.ID != AsItCame, isOwned = !isKit || shop.IsOwned(cell.ID);
        Sprite? photo = isKit && $"ui/accessories/kits/{shop.Items[cell.ID].name}" is var path && Stage.Content.Has<Sprite>(path) ? Stage.Content.Asset<Sprite>(path) : null;
        cell.ShowPhoto(photo);
        cell.Show(icons[CurrentCategory], RLM.TranslateName(isKit ? shop.Items[cell.ID].name : NameOfNone), isOwned ? "" : shop.PriceOf(cell.ID).ToString("N0", RLM.Culture));
        cell.ShowState(isLocked: false, isOwned && (isKit || shop.HasStock(CurrentCategory)));
        cell.ShowCoupon(isKit && shop.CouponsFor(cell.ID) > 0);
    }

    void OnOptionPicked()
    {
        if (WorldState.UIInputBlocked || optionsPicker.currentSelected is not BodyKitCell cell) return;
        CurrentKit = cell.ID == AsItCame ? null : cell.ID;
        line.Show(cell.Object.Get<Rect>()!);
        OnNewChosen?.Invoke();
    }

    // Keys choose by going there, so a key on the cell means the next step.
    void OnFocus(Control? control)
    {
        if (isFilling || !Stage.Interface.Focus.IsVisible || control?.Object.Get<BodyKitCell>() is not { } cell || !optionsPicker.allOptions.Contains(cell)) return;
        if (cell != optionsPicker.currentSelected) optionsPicker.Select(cell);
    }

    void Confirm(ISelectableCell cell)
    {
        if (Stage.Interface.Focus.IsVisible && cell == optionsPicker.currentSelected) Confirmed?.Invoke();
    }

    // New cells have their places in the next frame.
    IEnumerator<Wait> ScrollToChosen()
    {
        yield return Wait.Frame;
        if (optionsPicker.currentSelected is BodyKitCell cell) line.Show(cell.Object.Get<Rect>()!);
    }
}
