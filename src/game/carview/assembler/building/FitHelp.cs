namespace Kestrum;

/// <summary>
/// Shows where the part in the player's hands belongs. When it does not fit yet, it lights up the one thing that comes first,
/// which stands beside his hands as long as he holds the part. When a part cannot come off, it says so.
/// </summary>
public sealed class FitHelp(CarAssembler assembler)
{
    const float ShowSeconds = 3;

    readonly List<CarPartGhost> marked = new(4);

    public void OnTaken(MainCarPart part)
    {
        Clear();
        CarAssemblingContainer container = assembler.Container;
        if (part.Flags.IsMultiSocket || part.Flags.broken || assembler.IsFullInstalledPlaceID(part.PlaceID) || HangsOnWorn(part)) return;
        Need? need = assembler.NeededToInstall(part);
        if (need == null && container.LastInstallAttemptResult == CarAssembler.POSSIBLE_TO_INSTALL)
        {
            Mark(part).ShowPossible(false);
            return;
        }
        Mark(part).ShowImpossibleToInstall();
        if (need is { Part: not "" and var first } && assembler.GetCurrentPart(first) is { } missing) Mark(missing).ShowAlarm();
    }

    /// <summary>The player wanted to take the part off, or to reach its bolts. False when nothing hangs on it.</summary>
    public bool OnCovered(MainCarPart part)
    {
        List<string> above = [];
        assembler.Rules.GetInstalledChildrenPlaceIds(part.ID, above);
        if (above.Count == 0) return false;
        Clear();
        foreach (string place in above)
            if (assembler.GetCurrentPart(place) is { } hanging)
                Mark(hanging).ShowImpossibleToRemove();
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{RLM.Translate("must remove")} {string.Join(", ", above.Select(RLM.Translate))}", ShowSeconds, 0));
        return true;
    }

    public void Clear()
    {
        foreach (CarPartGhost ghost in marked)
            if (ghost.IsAlive())
                ghost.HideImpossibleOrAlarm();
        marked.Clear();
    }

    /// <summary>It has just made room for the new one, and nobody fits it onto what is thrown away.</summary>
    bool HangsOnWorn(MainCarPart part)
    {
        if (assembler.GetConfigForId(part.ID) is { } config)
            foreach (string place in config.ParentsIDs)
                if (assembler.GetCurrentPart(place) is { Flags: { broken: true, IsInstalled: true } })
                    return true;
        return false;
    }

    CarPartGhost Mark(MainCarPart part)
    {
        marked.Add(part.ghost);
        return part.ghost;
    }
}
