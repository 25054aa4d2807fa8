/*
 * Fills a list of picture cells from a fixed table: the category index picks the row, and each
 * name in it gives both the sprite's path and the text's key.
 */
namespace Kestrum;

/// <summary>A small list with three categories.</summary>
public sealed class PartsByCategory : CategorisedCellsListUI<PictureCell>
{
    static readonly string[][] icons =
    [
        ["car-engine", "car-pistons", "car-turbo", "car-carburetor"],
        ["car-door", "car-hood", "car-fender"],
        ["car-wheel", "car-tyre", "car-brake-disc", "car-suspension", "car-axle"],
    ];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // An index below 0 would miss the table, so it becomes 0; a category chosen before is
        // kept.
        SetCurrentCategory(Math.Max(currentCategoryIndex, 0));
    }

    protected override void FillCurrentCategory()
    {
        foreach (string icon in icons[currentCategoryIndex])
            GetNewFromPool().Show(Stage.Content.Asset<Sprite>($"ui/icons/{icon}"), RLM.Translate($"screens_{icon}"));
    }
}
