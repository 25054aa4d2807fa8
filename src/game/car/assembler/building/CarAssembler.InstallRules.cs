namespace Kestrum;

/// <summary>What may go on and what may come off, without doing it.</summary>
public sealed partial class CarAssembler
{
    // Music comes last, but need not wait for a mirror.
    const float PlacesThatMayMissForMusic = 8;

    /// <summary>One of the install codes.</summary>
    public int IsPossibleToInstall(string uid)
    {
        (CarPartData state, CarDetailStateConfig config) = GetStateAndConfig(uid);
        return state.installed ? ALREADY_INSTALLED : CheckParents(config);
    }

    public int IsPossibleToInstall(CarPartData state)
    {
        if (state.installed) return ALREADY_INSTALLED;
        return GetConfigForId(state.uid!) is { } config ? CheckParents(config) : PARENT_NOT_INSTALLED;
    }

    /// <summary>Also possible while bolts are loose.</summary>
    public int IsPossibleToAssemble(CarPartData state)
    {
        if (state.IsAssembled) return ALREADY_INSTALLED;
        return state.installed ? POSSIBLE_TO_INSTALL : IsPossibleToInstall(state);
    }

    public bool CheckProgressRequirementForMusicPart() =>
        Container.carData.progress >= 1 - PlacesThatMayMissForMusic / Container.allCarParts.Count;

    public bool HaveInstalledChildren(string uid) => InstalledChildren(uid).Any();

    /// <summary>Adds what must come off first.</summary>
    public void GetInstalledChildrenPlaceIds(string partUid, List<string> ids) => ids.AddRange(InstalledChildren(partUid));

    /// <summary>Adds what must come on first, or needs its bolts.</summary>
    public void GetNotInstalledParentsIDs(string partId, List<string> list)
    {
        if (GetConfigForId(partId) is { } config) list.AddRange(config.ParentsIDs.Where(IsOpen));
    }

    IEnumerable<string> InstalledChildren(string uid)
    {
        CarDetailStateConfig config = GetStateAndConfig(uid).Config;
        return config.childIds.Where(IsInstalledPlaceId).Concat(Speakers.In(config.placeId));
    }

    int CheckParents(CarDetailStateConfig config)
    {
        foreach (string parent in config.ParentsIDs)
            if (IsOpen(parent))
                return PARENT_NOT_INSTALLED;
        return POSSIBLE_TO_INSTALL;
    }

    bool IsOpen(string placeId) => HasPlace(placeId) && !IsFullInstalledPlaceID(placeId);

    // A tree with a place too many must not lock the car.
    bool HasPlace(string placeId)
    {
        if (Container.allCarParts.ContainsKey(placeId)) return true;
        Clog.LogRed($"[CarAssembler] Doesn't contain {placeId}");
        return false;
    }
}
