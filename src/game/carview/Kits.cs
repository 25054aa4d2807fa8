namespace Kestrum;

/// <summary>Parts that the player bought: they take the places of what the car came with. Each is made when it is first wanted.</summary>
public sealed class Kits(CarAssembler car, GameWorld world)
{
    const string MusicModels = "models/kits/";

    /// <summary>Those that need no more time to be seen.</summary>
    readonly Dictionary<string, Template> models = [];

    CarAssemblingContainer Container => car.Container;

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

    /// <summary>A part of a kit or a radio, new or from before. None when nobody knows what it looks like.</summary>
    public async Task<MainCarPart?> GetOrSpawnKitPair(string uid, bool forceActiveInstalled)
    {
        if (await Make(uid) is not { } part) return null;
        UIDsContainer place = Container.GetOrAddInstalledCont(part.PlaceID);
        if (forceActiveInstalled || place.current == null) place.TrySetCurrent(uid, out _, activate: true);
        return part;
    }

    /// <summary>Ready to be shown, but not to be seen yet.</summary>
    public async Task<MainCarPart?> Make(string uid)
    {
        CarDetailStateConfig config = car.GetConfigForId(uid) ?? throw new InvalidOperationException($"nothing says where the part '{uid}' goes");
        UIDsContainer place = Container.GetOrAddInstalledCont(config.placeId);
        if (place.TryGetValue(uid, out MainCarPart? part)) return part;
        if (car.CarView is not { } view || FindModel(uid) is not { } model || !place.TryGetValue(CarAssembler.StockIdOf(config.placeId), out MainCarPart? stock)) return null;
        if (!models.TryGetValue(model, out Template? template)) template = models[model] = await view.Stage.Scenes.TemplateAsync(model);
        // Somebody else may have made it meanwhile.
        if (place.TryGetValue(uid, out part) || !view.IsAlive()) return part;
        place.Add(uid, part = MakeKitPart(template, config, stock));
        part.Object.Active = false;
        if (part.Flags.isWheel) car.ProWheels.Dress(part);
        return part;
    }

    /// <summary>So that nobody waits for the first one he looks at.</summary>
    public async Task LoadModels()
    {
        string[] paths = [.. Container.kitsDb.configsMap.Values.Select(part => part.Model).Distinct().Where(model => !models.ContainsKey(model))];
        foreach ((string path, Template template) in paths.Zip(await car.CarView!.Stage.Scenes.TemplatesAsync(paths))) models[path] = template;
    }

    internal void CountInStats()
    {
        if (Container.chosenKits == null) return;
        world.carStatsService.AddModifiersBasedOnKits(Container.carId, clearBefore: true);
        world.carStatsService.ForceApplyAllModifiers(Container.carId);
    }

    /// <summary>A saved part that neither the car nor a kit brought, such as better speakers.</summary>
    internal async Task SpawnIfSaved(UIDsContainer place, string uid)
    {
        if (place.allObjs.ContainsKey(uid) || FindModel(uid) == null) return;
        try
        {
            await GetOrSpawnKitPair(uid, forceActiveInstalled: false);
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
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
            if (await GetOrSpawnKitPair(uid, forceActiveInstalled: true) is { } part) Container.GetOrAddKitsList(item.category).Add(part);
            else isComplete = false;
        }
        return isComplete;
    }

    /// <summary>It begins where the part sits that the car came with, or where the player moved it.</summary>
    MainCarPart MakeKitPart(Template template, CarDetailStateConfig config, MainCarPart stock)
    {
        SceneObject made = template.Spawn(stock.heldPart.installedParent!.Object);
        made.Name = config.ID;
        stock.heldPart.SetInstalledPositionFor(made.Transform);
        MainCarPart part = PartMaker.MakeBought(made, config, car.CarView!.bodyRoot?.Get<MeshPainter>());
        if (Container.kitsDb.configsMap.TryGetValue(config.ID, out PartInstallConfig? bought)) part.nameId = bought.Name;
        part.Init();
        car.Music.ApplyCustomPositionIfAny(part);
        return part;
    }

    string? FindModel(string uid) =>
        Container.kitsDb.configsMap.TryGetValue(uid, out PartInstallConfig? kit) ? kit.Model
        : world.kitsMetaDb.kitMetaData.ContainsKey(uid) ? MusicModels + uid
        : null;
}
