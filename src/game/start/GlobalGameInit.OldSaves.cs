namespace Kestrum;

public sealed partial class GlobalGameInit
{
    /// <summary>Brings the records up to date, at each start and after a copy has come from the cloud.</summary>
    public void TryPruneCarSaves(GameWorld world, bool fromCloud)
    {
        var player = world.ds.GetData<GlobalPlayerData>()!;
        int savedVersion = player.gameVersion;
        player.gameVersion = Math.Max(savedVersion, gameVersion); // a newer game that comes back finds its own
        if (savedVersion < gameVersion)
        {
            Clog.Log($"[GameInit] Prune Player Saves. FirstLaunch: {player.firstLaunchHappened}, fromCloud {fromCloud}. Prev version: {savedVersion}");
            if (fromCloud || player.firstLaunchHappened) PruneCarPartsSaves();
            else if (savedVersion < 1) return; // a new player has nothing old
        }
        new SavePruneManager(Stage.Content.Asset<OldNames>(OldNames.File)).MandatoryPrune(world);
    }

    /// <summary>Who could not choose has it like a new player.</summary>
    void OfferPictureChoices(GlobalPlayerData player)
    {
        WindowSaves wishes = WindowSaves.Of(world.ds);
        if (!wishes.hasRoadLightsChoice) player.isRealtimeLight = savesInit.startSaves.playerData.isRealtimeLight;
        if (!wishes.hasEffectsChoice) player.postProcessEnabled = true;
        wishes.hasRoadLightsChoice = wishes.hasEffectsChoice = true;
    }

    /// <summary>Builds the parts of every car anew, as far as it was.</summary>
    public void PruneCarPartsSaves()
    {
        if (world.ds.GetData<PlayerCarsData>() is not { } saves) return;
        saves.carParts.Clear();
        saves.partsColors.Clear();
        foreach ((ECarID id, CarData car) in saves.cars)
        {
            if (!world.carsDb.configs.TryGetValue(id, out CarPartsConfig? config)) continue;
            CarPartsStates parts = CarsDataService.GetCarPartsStates(saves, world.carsDb, id);
            for (int done = 0; done < config.sequence.Count && (float)done / config.sequence.Count < car.progress; done++)
                if (parts.states.TryGetValue(config.sequence[done], out CarPartData? part))
                    part.SetAllScrewsDown();
        }
    }
}
