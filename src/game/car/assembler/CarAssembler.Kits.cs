namespace Kestrum;

/// <summary>Parts from the kit shop: they live in scenes of their own and take the places of what the car came with.</summary>
public sealed partial class CarAssembler
{
    /// <summary>False when something could not be brought in. The rest still is, and nothing that is saved may be cleaned up then.</summary>
    public async Task<bool> SpawnAllBodyKits()
    {
        bool isComplete = true;
        string[] chosen = Container.chosenKits == null ? [] : [.. Container.chosenKits.chosenKits.Values.SelectMany(kits => kits)];
        foreach (string kit in chosen)
        {
            try
            {
                isComplete &= await SpawnKit(kit);
            }
            catch (Exception exception)
            {
                Clog.LogException(exception);
                isComplete = false;
            }
        }
        return isComplete;
    }

    /// <summary>A part of a kit, new or from before. None when the kit's scene lacks it.</summary>
    public async Task<MainCarPart?> GetOrSpawnKitPair(string kitScene, string uid, bool forceActiveInstalled, EKitCategory category)
    {
        CarDetailStateConfig config = GetConfigForId(uid) ?? throw new InvalidOperationException($"nothing says where the kit part '{uid}' goes");
        PartInstallConfig install = Container.kitsDb.configsMap.GetValueOrDefault(uid) ?? new PartInstallConfig();
        Transform socket = FindSocket(install.rootId == "" ? config.placeId : install.rootId)
            ?? throw new InvalidOperationException($"this car has no socket '{install.rootId}' for '{uid}'");

        UIDsContainer place = Container.GetOrAddInstalledCont(config.placeId);
        if (!place.TryGetValue(uid, out MainCarPart? part))
        {
            if (world.carSpawner is not { } spawner || await spawner.GetOrLoadBodykitsViews(Container.carId, kitScene) is not { } views) return null;
            MiscUtils.SafeAdd(Container.additionalViewsContainers, views);
            part = views.GetInstalledKit(uid) as MainCarPart;
            if (part == null) return null;
            place.Add(uid, part);
            SetKitPosition(part, install, socket);
            part.Init();
        }
        if (forceActiveInstalled || place.current == null) place.TrySetCurrent(uid, out _, activate: true);
        if (category == EKitCategory.Wheels) CheckProWheels(part);
        return part;
    }

    /// <summary>To where the player moved it, or else to where it comes from the shop.</summary>
    public void SetKitPosition(MainCarPart part, PartInstallConfig config, Transform socket)
    {
        part.Object.SetParent(socket.Object, keepWorldPose: false);
        bool wasMoved = Container.partsData.customPositions.TryGetValue(part.ID, out CustomPositionPartData? moved) && moved.HasBeenSet;
        part.Transform.LocalScale = new Vector3(wasMoved ? moved!.scale : config.scale);
        part.Transform.SetLocalPose(wasMoved ? moved!.position : config.localPos, Angles.ToRotation(config.localEulers + (wasMoved ? (Vector3)moved!.rotation : default)));
    }

    /// <summary>What was chosen in the shop fills its places; whether it is installed stays as it was.</summary>
    public void ReplaceCurrentPartsByBodyKits(CarPartsStates saves)
    {
        if (Container.chosenKits == null) return;
        foreach (string kit in Container.chosenKits.chosenKits.Values.SelectMany(kits => kits))
            foreach (string uid in Container.kitsDb.kitsShopDb.shopMeta.GetValueOrDefault(kit)?.itemsIds ?? [])
            {
                string place = GetPlaceId(uid);
                if (Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) && parts.TrySetCurrent(uid, out _, activate: true))
                    saves.GetOrAddPartData(place).uid = uid;
            }
    }

    /// <summary>Shows a kit while the player looks at it in the shop; assigned, it stays.</summary>
    public async Task LoadAndSetKits(bool assign, string kitSceneId, EKitCategory category, List<string> uids, List<MainCarPart>? installedList)
    {
        if (!didInitData) Clog.LogError("DID not init car in car assembler (local or remote)");
        foreach (string uid in uids)
        {
            if (await GetOrSpawnKitPair(kitSceneId, uid, forceActiveInstalled: true, category) is not { } part) continue;
            installedList?.Add(part);
            (part as CarPartWithScrews)?.SetAllScrewsInstalled();
            if (assign) SetUIDForPlace(uid, part.PlaceID);
        }
    }

    /// <summary>After a purchase: they fill their places, and want to be fitted by hand.</summary>
    public void AssignKitPartsAsCurrent(ref List<MainCarPart> list)
    {
        foreach (MainCarPart part in list)
        {
            SetUIDForPlace(part.ID, part.PlaceID);
            Container.GetOrAddInstalledCont(part.PlaceID).Add(part.ID, part);
        }
        SetPartsAndChildrenUninstalled([.. list.Select(part => part.ID)]);
    }

    /// <summary>What the car came with takes its places back.</summary>
    public void HideKits(IList<string> uids, bool setDefaultActive)
    {
        foreach (string uid in uids)
        {
            string placeId = GetPlaceId(uid);
            UIDsContainer place = Container.GetOrAddInstalledCont(placeId);
            place.RemovePartAndSetAnyOther(uid, out _);
            SetUIDForPlace(place.current?.ID ?? "", placeId);
            if (setDefaultActive) place.ShowCurrent();
        }
    }

    /// <summary>The level stands at the end of the bottle's uid, such as "clerk_nos_2".</summary>
    public bool CheckNitroLevel()
    {
        if (CarView == null) return false;
        (CarView.State.nitroPresent, CarView.State.nitroLevel) = (false, 0);
        if (GetCurrentPart(PlaceId_Nitro) is not { } bottle) return false;
        if (!int.TryParse(bottle.ID.AsSpan(bottle.ID.LastIndexOf('_') + 1), out int level))
        {
            Clog.LogError($"Failed to parse id '{bottle.ID}' into ID_LVL");
            return false;
        }
        (CarView.State.nitroPresent, CarView.State.nitroLevel) = (true, level);
        return true;
    }

    async Task<bool> SpawnKit(string shopId)
    {
        if (!Container.kitsDb.kitsShopDb.shopMeta.TryGetValue(shopId, out BodyKitsItemData? item))
        {
            Clog.LogError($"the shop has no kit '{shopId}' for {Container.carId}");
            return false;
        }
        bool isComplete = true;
        foreach (string uid in item.itemsIds)
        {
            if (await GetOrSpawnKitPair(item.scene, uid, forceActiveInstalled: true, item.category) is { } part) Container.GetOrAddKitsList(item.category).Add(part);
            else isComplete = false;
        }
        return isComplete;
    }

    /// <summary>By name, or where the part sits that the car came with.</summary>
    Transform? FindSocket(string id)
    {
        if (CarView is not { } car) return null;
        if (car.socketsMap.TryGetValue(id, out Socket? known)) return known.Root;
        if (!Container.allCarParts.TryGetValue(id, out UIDsContainer? place) || !place.TryGetValue(id, out MainCarPart? stock)) return null;
        SceneObject made = car.visibleRoot.AddChild($"{id} root");
        stock.heldPart.SetInstalledPositionFor(made.Transform);
        return (car.socketsMap[id] = made.Add<Socket>()).Root;
    }
}
