namespace Kestrum;

/// <summary>
/// What the car in the garage wears while somebody looks round the kit shop. Nothing of it is saved. Of several quick picks
/// only the last one comes, and all of it at once.
/// </summary>
public sealed class KitsOnShow(CarView car)
{
    readonly List<string> tried = [];
    int wishes;

    /// <summary>These parts are tried on, each in its place; everywhere else sits what is chosen.</summary>
    /// <returns>False when something else was wished for meanwhile.</returns>
    public async Task<bool> Show(IReadOnlyList<(string Place, string Uid)> look)
    {
        int wish = ++wishes;
        CarAssembler assembler = car.Assembler!;
        foreach ((_, string uid) in look)
        {
            if (uid != "" && await assembler.Kits.Make(uid) == null) throw new InvalidOperationException($"nobody knows what '{uid}' looks like");
            if (wish != wishes || !car.IsAlive()) return false;
        }
        foreach (string place in tried)
            if (!look.Any(part => part.Place == place))
                assembler.Variants.ShowInPlace(place);
        tried.Clear();
        foreach ((string place, string uid) in look)
        {
            assembler.Variants.ShowInPlace(place, uid);
            tried.Add(place);
        }
        // What was just made has never seen the player's spray gun, nor his vinyls.
        car.Colors.FillColorSections(assembler.Container.carData);
        car.Colors.PaintAllBodyColorsNoRevert();
        ShowVinyls();
        return true;
    }

    /// <summary>At once as it is saved, with everything off that is not on it yet.</summary>
    public void End()
    {
        wishes++;
        tried.Clear();
        if (!car.IsAlive()) return;
        car.Assembler!.Looks.ShowAsSaved();
        ShowVinyls();
    }

    void ShowVinyls()
    {
        if (!car.decalsManager.KnowsAllParts) car.ShowVinyls();
    }
}
