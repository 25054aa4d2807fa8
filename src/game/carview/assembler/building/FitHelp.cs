namespace Kestrum;

/// <summary>
/// Shows where the part in the player's hands belongs. When it does not fit yet, it lights up what must come first, and
/// says so; the same when a part cannot come off, or the car not leave.
/// </summary>
public sealed class FitHelp(CarAssembler assembler)
{
    const float ShowSeconds = 3;

    readonly List<CarPartGhost> marked = new(4);

    public void OnTaken(MainCarPart part)
    {
        Clear();
        CarAssemblingContainer container = assembler.Container;
        if (part.Flags.IsMultiSocket || part.Flags.broken || assembler.IsFullInstalledPlaceID(part.PlaceID)) return;
        Need? need = assembler.NeededToInstall(part);
        if (need == null && container.LastInstallAttemptResult == CarAssembler.POSSIBLE_TO_INSTALL)
        {
            Mark(part).ShowPossible(false);
            return;
        }
        Mark(part).ShowImpossibleToInstall();
        if (container.MustInstallList.Count == 0)
        {
            if (need != null) PlayerMessages.Self?.Print(new PrintMsgArgs(need.Value.Words, ShowSeconds, 0));
            return;
        }
        bool isOnlyLoose = container.MustInstallList.TrueForAll(assembler.IsInstalledPlaceId);
        Explain(isOnlyLoose ? "must install screws" : "must install", container.MustInstallList, static ghost => ghost.ShowAlarm());
    }

    /// <summary>The player wanted to take the part off, or to reach its bolts. False when nothing hangs on it.</summary>
    public bool OnCovered(MainCarPart part)
    {
        List<string> above = [];
        assembler.Rules.GetInstalledChildrenPlaceIds(part.ID, above);
        if (above.Count == 0) return false;
        Clear();
        Explain("must remove", above, static ghost => ghost.ShowImpossibleToRemove());
        return true;
    }

    public void Clear()
    {
        foreach (CarPartGhost ghost in marked)
            if (ghost.IsAlive())
                ghost.HideImpossibleOrAlarm();
        marked.Clear();
    }

    void Explain(string key, List<string> places, Action<CarPartGhost> show)
    {
        if (places.Count == 0) return;
        foreach (string place in places)
            if (assembler.GetCurrentPart(place) is { } part)
                show(Mark(part));
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{RLM.Translate(key)} {string.Join(", ", places.Select(RLM.Translate))}", ShowSeconds, 0));
    }

    CarPartGhost Mark(MainCarPart part)
    {
        marked.Add(part.ghost);
        return part.ghost;
    }
}
