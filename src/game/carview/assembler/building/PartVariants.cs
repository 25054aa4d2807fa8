namespace Kestrum;

/// <summary>Which of several parts fills a place: the one that the car came with, or a bought one.</summary>
public sealed class PartVariants(CarAssembler assembler)
{
    /// <summary>Makes it the one that fills the place, and shows it.</summary>
    public MainCarPart? SetConcreteInstalled(string placeId, string uid)
    {
        UIDsContainer place = assembler.Container.GetOrAddInstalledCont(placeId);
        if (!place.TrySetCurrent(uid, out MainCarPart? current, activate: true)) Clog.LogError($"FAILED! PlaceID {placeId}. UID: {uid}");
        return current;
    }

    /// <summary>Exchanges what fills the place; the new part lies loose.</summary>
    public async Task<MainCarPart?> ChangeCarPartToUID(string placeId, string uid)
    {
        // First, since it may be paid for: until its model is there, the game may have been saved and ended.
        assembler.Container.partsData.AddIfNone(placeId).uid = uid;
        await assembler.Kits.SpawnIfSaved(assembler.Container.GetOrAddInstalledCont(placeId), uid);
        if (assembler.GetCurrentPart(placeId) is { Flags.IsInstalled: true } old)
        {
            assembler.SetUninstalled(placeId);
            old.Object.Active = false;
        }
        if (!assembler.Container.GetOrAddInstalledCont(placeId).TrySetCurrent(uid, out MainCarPart? part, activate: true))
        {
            Clog.LogError($"[Assembler] FAILED TO REPLACE INSTALLED: '{placeId}', '{uid}'");
            return null;
        }
        part!.SetUninstalledState();
        part.heldPart.SwitchPhysicsDetached();
        return part;
    }

    /// <summary>What was chosen in the shop fills its places; whether it is installed stays as it was.</summary>
    public void ReplaceCurrentPartsByBodyKits(CarPartsStates saves)
    {
        if (assembler.Container.chosenKits == null) return;
        foreach (string kit in assembler.Container.chosenKits.chosenKits.Values.SelectMany(kits => kits))
            foreach (string uid in assembler.Container.kitsDb.kitsShopDb.shopMeta.GetValueOrDefault(kit)?.itemsIds ?? [])
            {
                string place = assembler.GetPlaceId(uid);
                if (assembler.Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) && parts.TrySetCurrent(uid, out _, activate: true))
                    saves.GetOrAddPartData(place).uid = uid;
            }
    }

    /// <summary>After a purchase: they fill their places, and want to be fitted by hand. What has to come off for that is off, too.</summary>
    public void AssignKitPartsAsCurrent(IReadOnlyList<string> uids)
    {
        foreach (string uid in uids) SetUIDForPlace(uid, assembler.GetPlaceId(uid));
        assembler.SetPartsAndChildrenUninstalled([.. uids]);
    }

    /// <summary>What the car came with there; empty for extras.</summary>
    public string StockPartOf(string placeId) => assembler.IsRequired(placeId) ? placeId : "";

    /// <summary>Only for the eye: this part, or whatever is chosen for the place, is to be seen in it with all its bolts.</summary>
    public void ShowInPlace(string placeId, string? uid = null)
    {
        UIDsContainer place = assembler.Container.GetOrAddInstalledCont(placeId);
        uid ??= assembler.Container.PartsDataMap.GetValueOrDefault(placeId)?.uid;
        if (string.IsNullOrEmpty(uid)) place.SetCurrentToNothing();
        else if (place.TrySetCurrent(uid, out MainCarPart? part, activate: true)) PartLooks.SetPartInstalled(part!, assembled: true);
    }

    public CarPartData SetUIDForPlace(string uid, string placeId)
    {
        CarPartData state = assembler.Container.partsData.AddIfNone(placeId);
        state.uid = uid;
        return state;
    }
}
