/*
 * Sorts the shop's kits for the current car by category and shows them in two pickers, one for
 * categories and one for the kits of the chosen category. InitForCar must run for each new car, as
 * it rebuilds the sorting. What is worn is kept in the test's ChosenKits; a click changes it there
 * and asks the test for the car anew.
 */
namespace Kestrum;

/// <summary>All kits that the shop has for the car in the arena. A click puts one on or takes it off.</summary>
public sealed class KitsTestPanelUI : Component
{
    [Handed] readonly IWithCars world = null!;
    [Authored] OptionsPickUI<PictureCell> categories = new();
    [Authored] OptionsPickUI<PictureCell> kits = new() { allowDeselect = true };

    readonly Dictionary<EKitCategory, List<string>> itemsByCat = new(32);
    CarsDriveArenaTest test = null!;
    KitsShopDB shop = null!;
    EKitCategory currentCategory = EKitCategory.Bumpers;

    public void Toggle() => Object.Active = !Object.Active;

    public void InitForCar(CarsDriveArenaTest test)
    {
        this.test = test;
        shop = world.carsDb.KitsOf(test.currentCar).kitsShopDb;
        itemsByCat.Clear();
        foreach ((string id, BodyKitsItemData item) in shop.shopMeta)
        {
            if (!itemsByCat.TryGetValue(item.category, out List<string>? items)) itemsByCat[item.category] = items = [];
            items.Add(id);
        }
        // The category stays open from car to car if the new one has it. Otherwise the first is
        // taken, or None without any kits, for which ShowKits lists nothing.
        if (!itemsByCat.ContainsKey(currentCategory)) currentCategory = itemsByCat.Keys.FirstOrDefault(EKitCategory.None);
        if (IsRunning) Refill();
    }

    protected override void OnEnabled()
    {
        categories.OnSelectedNew += ChooseCategory;
        kits.OnSelectedNew += ChooseKit;
        // Before the first InitForCar this draws nothing: itemsByCat is empty, so shop and test,
        // still null, are not touched.
        Refill();
    }

    protected override void OnDisabled()
    {
        categories.OnSelectedNew -= ChooseCategory;
        kits.OnSelectedNew -= ChooseKit;
        categories.OnDisable();
        kits.OnDisable();
    }

    void Refill()
    {
        categories.OnDisable();
        foreach ((EKitCategory category, List<string> items) in itemsByCat)
        {
            PictureCell cell = categories.AddOneCell(0);
            cell.ID = category.ToString();
            cell.Show(null, cell.ID, $"{items.Count}");
            if (category == currentCategory) categories.SetSelected(cell);
        }
        ShowKits();
    }

    void ShowKits()
    {
        kits.OnDisable();
        foreach (string id in itemsByCat.GetValueOrDefault(currentCategory) ?? [])
        {
            PictureCell cell = kits.AddOneCell(0);
            cell.ID = id;
            cell.Show(null, RLM.Translate(shop.shopMeta[id].name));
            if (test.ChosenKits.IsChosen(currentCategory, id)) kits.SetSelected(cell);
        }
    }

    void ChooseCategory()
    {
        currentCategory = Enum.Parse<EKitCategory>(categories.currentSelected!.ID);
        ShowKits();
    }

    void ChooseKit()
    {
        // A click on the worn kit deselects it, so currentSelected is null and the category is
        // emptied; a category without a list needs nothing.
        if (kits.currentSelected is { } chosen) test.ChosenKits.SetChosenExclusive(currentCategory, chosen.ID);
        else test.ChosenKits.chosenKits.GetValueOrDefault(currentCategory)?.Clear();
        test.UpdateCar();
    }
}
