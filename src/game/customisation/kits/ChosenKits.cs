/*
 * Holds lists of kit ids by category, where a category without a list counts as one with nothing
 * chosen.
 */
namespace Kestrum;

/// <summary>What a car wears, by shelf of the shop.</summary>
public sealed class ChosenKits
{
    public readonly Dictionary<EKitCategory, List<string>> chosenKits;

    public ChosenKits() => chosenKits = new Dictionary<EKitCategory, List<string>>(4)
    {
        [EKitCategory.Spoilers] = new(2), [EKitCategory.Wheels] = new(2), [EKitCategory.Nitro] = new(2), [EKitCategory.Bumpers] = new(2),
    };

    /// <summary>
    /// Keeps the given dictionary itself, so changes made here show for whoever passed it in.
    /// </summary>
    public ChosenKits(Dictionary<EKitCategory, List<string>> chosenKits) => this.chosenKits = chosenKits;

    public void SetChosenExclusive(EKitCategory category, string id)
    {
        // A dictionary that was passed in may lack this category.
        if (!chosenKits.TryGetValue(category, out List<string>? kits)) chosenKits[category] = kits = new List<string>(1);
        kits.Clear();
        kits.Add(id);
    }

    public bool IsChosen(EKitCategory category, string id) => chosenKits.GetValueOrDefault(category)?.Contains(id) == true;
}
