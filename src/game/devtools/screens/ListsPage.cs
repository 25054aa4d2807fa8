/*
 * Fills a long list, a car showroom and a carousel when the page is enabled, and detaches its
 * handler and disables both lists when it goes. The showroom's selection drives the label and the
 * scrolling line through one handler, which relies on cells standing in the same order as the car
 * table.
 */
namespace Kestrum;

/// <summary>Long lists, showrooms and categories, as screens fill them.</summary>
public sealed class ListsPage : Component
{
    const int RowCount = 200;

    static readonly string[] icons = ["car-wheel", "car-battery", "car-door", "car-radiator", "car-gearbox", "car-seat"];
    static readonly (string Name, int Price)[] cars = [("Clerk", 0), ("Pip", 12000), ("Turnip", 18500), ("Magpie", 41000), ("Jackdaw", 78000), ("Shrike", 120000), ("Bailiff", 145000), ("Nettle", 160000)];

    [Authored] OptionsPickUI<PictureCell> rows = new();
    [Authored] OptionsPickUI<PictureCell> showroom = new();
    [Authored] LeftRightLineScroll line = null!;
    [Authored] UIOptionsCarousel carousel = null!;
    [Authored] Label chosen = null!;

    protected override void OnEnabled()
    {
        Content content = Stage.Content;
        // Icons repeat after six rows; the figures are made up from the row, 1,200 for the first
        // and 1,570 for the second.
        for (int i = 0; i < RowCount; i++)
            rows.AddOneCell(0).Show(content.Asset<Sprite>($"ui/icons/{icons[i % icons.Length]}"), RLM.TranslateInsert("screens_part", $"{i + 1}"), ((i * 37 + 120) * 10).ToString("N0", RLM.Culture));

        foreach ((string name, int price) in cars)
        {
            PictureCell cell = showroom.AddOneCell(0);
            // Multiples of 20000, 0 included, get the saloon: Clerk, Shrike and Nettle.
            cell.Show(content.Asset<Sprite>(price % 20000 == 0 ? "ui/backdrops/saloon" : "ui/backdrops/coupe"), name, price == 0 ? "" : price.ToString("N0", RLM.Culture));
            cell.ShowState(isLocked: price > 100000, isOwned: price == 0);
        }
        line.SetCount(cars.Length);
        // Subscribed before the selection below, so that the first choice can already reach the
        // label and the line.
        showroom.OnSelectedNew += ShowChosen;
        showroom.Select(showroom.allOptions[1]);

        var elements = new List<CarouselElement>();
        carousel.Object.GetInTree(elements, includeInactive: true);
        carousel.Init(elements);
        carousel.SetIndex(0);
    }

    protected override void OnDisabled()
    {
        showroom.OnSelectedNew -= ShowChosen;
        rows.OnDisable();
        showroom.OnDisable();
    }

    /// <summary>
    /// The cell's index serves for the car table and the line alike, so a cell added out of order
    /// would show another car's name.
    /// </summary>
    void ShowChosen()
    {
        int index = showroom.allOptions.IndexOf((PictureCell)showroom.currentSelected!);
        chosen.Text = cars[index].Name;
        line.ScrollToIndex(index);
    }
}
