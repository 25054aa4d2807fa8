/*
 * Keeps, for each car, the purchase state of its kits and the kits chosen for it by kind. Both
 * lookups create what they miss, so callers get an entry to change in place and never null.
 * AsString writes the per-car entries out as text and changes nothing.
 */
using System.Text;

namespace Kestrum;

/// <summary>Which kits the player owns, and which each car wears.</summary>
[SavedAs("Kestrum.Gameplay.Car.KitsSaves")]
public sealed class KitsSaves
{
    public ShopKitsSaves globalSaves = new();
    public Dictionary<ECarID, ShopKitsSaves> savesPerCar = new(30);
    public Dictionary<ECarID, ChosenKits> chosenKitsPerCar = new(30);

    /// <summary>Early versions kept something here.</summary>
    public Dictionary<string, KitMetaSave>? metaSaves;

    /// <summary>
    /// A car asked for the first time is stored at once with an empty entry, so even a mere
    /// question adds to savesPerCar and to the count that AsString prints.
    /// </summary>
    public ShopKitsSaves GetOrAddSaves(ECarID carId)
    {
        if (savesPerCar.TryGetValue(carId, out ShopKitsSaves? known)) return known;
        return savesPerCar[carId] = new ShopKitsSaves();
    }

    public ChosenKits GetOrAddChosenKits(ECarID carId)
    {
        if (chosenKitsPerCar.TryGetValue(carId, out ChosenKits? known)) return known;
        return chosenKitsPerCar[carId] = new ChosenKits(new Dictionary<EKitCategory, List<string>>(12));
    }

    public string AsString()
    {
        var text = new StringBuilder($"Kits Saves {savesPerCar.Count}\n");
        foreach ((ECarID car, ShopKitsSaves saves) in savesPerCar)
        {
            text.Append($"Id {car} === ===\n");
            foreach ((string kit, ShopKitStateSave state) in saves.states) text.Append($" {kit}, {state.isPurchased} \n");
        }
        text.Append($"\n ChosenPerCar SavesCount {chosenKitsPerCar.Count}");
        foreach ((ECarID car, ChosenKits chosen) in chosenKitsPerCar)
        {
            text.Append($"{car}. Chosen Kits {chosen.chosenKits.Count} ");
            // The lists of all kinds run together here, so the text doesn't tell which kind a kit
            // fills.
            foreach (string kit in chosen.chosenKits.Values.SelectMany(kits => kits)) text.Append($"{kit}, ");
            text.Append('\n');
        }
        return text.ToString();
    }
}

public sealed class KitMetaSave;
