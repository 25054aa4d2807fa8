namespace Kestrum;

/// <summary>What may go on and what may come off, without doing it.</summary>
public sealed class InstallRules(CarAssembler assembler)
{
    // Music comes last, but need not wait for a mirror.
    const float PlacesThatMayMissForMusic = 8;

    /// <summary>One of the install codes.</summary>
    public int IsPossibleToInstall(string uid)
    {
        (CarPartData state, CarDetailStateConfig config) = assembler.GetStateAndConfig(uid);
        return state.installed ? CarAssembler.ALREADY_INSTALLED : CheckParents(config);
    }

    public int IsPossibleToInstall(CarPartData state)
    {
        if (state.installed) return CarAssembler.ALREADY_INSTALLED;
        return assembler.GetConfigForId(state.uid!) is { } config ? CheckParents(config) : CarAssembler.PARENT_NOT_INSTALLED;
    }

    /// <summary>Also possible while bolts are loose.</summary>
    public int IsPossibleToAssemble(CarPartData state)
    {
        if (state.IsAssembled) return CarAssembler.ALREADY_INSTALLED;
        return state.installed ? CarAssembler.POSSIBLE_TO_INSTALL : IsPossibleToInstall(state);
    }

    float ProgressForMusic => 1 - PlacesThatMayMissForMusic / assembler.Container.allCarParts.Count;

    /// <summary>By what he reads of both.</summary>
    public bool CheckProgressRequirementForMusicPart() => CarData.PercentOf(assembler.Container.carData.progress) >= CarData.PercentOf(ProgressForMusic);

    /// <summary>What comes before it: another part, or the bolts of one; null when it can go on. Asked many times a second.</summary>
    public Need? NeededToInstall(string uid)
    {
        if (assembler.GetConfigForId(uid) is { } config)
            foreach (string parent in config.ParentsIDs)
                if (IsOpen(parent))
                    return NeededFor(parent);
        return null;
    }

    public Need NeededFor(string openPlace) => new(assembler.IsInstalledPlaceId(openPlace) ? "must install screws" : "must install", openPlace);

    /// <summary>The first thing that hangs on it; null when it is free. Asked many times a second.</summary>
    public string? FindInstalledOn(string uid, bool withMusic = true)
    {
        if (assembler.GetConfigForId(uid) is not { } config) return null;
        foreach (string child in config.childIds)
            if (assembler.IsInstalledPlaceId(child) && (withMusic || assembler.GetCurrentPart(child) is not { Flags.IsMusic: true }))
                return child;
        return withMusic ? assembler.Speakers.FindIn(config.placeId) : null;
    }

    /// <summary>Adds what must come off first.</summary>
    public void GetInstalledChildrenPlaceIds(string partUid, List<string> ids) => ids.AddRange(InstalledChildren(partUid));

    /// <summary>Adds what must come on first, or needs its bolts.</summary>
    public void GetNotInstalledParentsIDs(string partId, List<string> list)
    {
        if (assembler.GetConfigForId(partId) is { } config) list.AddRange(config.ParentsIDs.Where(IsOpen));
    }

    IEnumerable<string> InstalledChildren(string uid)
    {
        CarDetailStateConfig config = assembler.GetStateAndConfig(uid).Config;
        return config.childIds.Where(assembler.IsInstalledPlaceId).Concat(assembler.Speakers.In(config.placeId));
    }

    int CheckParents(CarDetailStateConfig config)
    {
        foreach (string parent in config.ParentsIDs)
            if (IsOpen(parent))
                return CarAssembler.PARENT_NOT_INSTALLED;
        return CarAssembler.POSSIBLE_TO_INSTALL;
    }

    bool IsOpen(string placeId) => HasPlace(placeId) && !assembler.IsFullInstalledPlaceID(placeId);

    // A tree with a place too many must not lock the car.
    bool HasPlace(string placeId)
    {
        if (assembler.Container.allCarParts.ContainsKey(placeId)) return true;
        Clog.LogRed($"[CarAssembler] Doesn't contain {placeId}");
        return false;
    }
}
