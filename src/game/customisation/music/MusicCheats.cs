/*
 * Lets a demo fit a stereo, play tunes, unlock records and break or mend the panes of a car.
 * Whatever touches the car goes through Stereo, which looks the car up anew each time and throws
 * when there is none. PlayTune fails on a car that cannot play, so there FitStereo has to come
 * first.
 */
namespace Kestrum;

[Cheats("Car", "music-on")]
sealed class MusicCheats(GameWorld world)
{
    IEnumerable<string> Tunes => world.musicDb.configs.Concat(world.musicDb.userConfigs).Select(tune => tune.titleName);

    InteriorSound Stereo => MusicUI.CarIn(world)?.Stereo.interiorSound ?? throw new DemoFailure("there is no car to play music in");

    /// <summary>Radio, amplifier and the strongest speakers, bolted and wired.</summary>
    [Owned]
    public async Task FitStereo()
    {
        CarAssembler car = Stereo.car.Assembler!;
        foreach ((string place, string uid) in ((string, string)[])[(CarAssembler.PlaceId_MusicMain, "mus_main_wall"), (CarAssembler.PlaceId_MusicAmp, "mus_amp_2000"), (CarAssembler.PlaceId_MusicControls, CarAssembler.PlaceId_MusicControls)])
        {
            // A part that is there stays if its ID fits. The controls stay whatever their ID is,
            // so only an empty place gets new ones.
            if (car.GetCurrentPart(place) is not { } part || part.ID != uid && place != CarAssembler.PlaceId_MusicControls) part = (await car.Variants.ChangeCarPartToUID(place, uid))!;
            car.Music.TryInstallMusicHeldPart(part, ignoreRequirements: true);
            if (part is CarPartWithScrews bolted)
                foreach (ScrewView bolt in bolted.Screws.Where(static bolt => !bolt.isInstalled)) car.Bolts.ScrewBolt(bolted, bolt, true);
        }
        if (!car.Readiness.CheckCanPlayMusic()) throw new DemoFailure("something of the stereo does not fit");
        Stereo.UpdateTotalPowerAndNotify();
    }

    public void PlayTune([OneOf(nameof(Tunes))] string tune)
    {
        // Should two tunes share a title, the first one wins, and configs are searched before
        // userConfigs.
        Stereo.SetConfig(world.musicDb.configs.Concat(world.musicDb.userConfigs).FirstOrDefault(one => one.titleName == tune) ?? throw new DemoFailure($"there is no tune '{tune}'"));
        if (!Stereo.Play()) throw new DemoFailure("this car has no stereo");
    }

    public void StopMusic() => Stereo.Stop();
    public void Bass(float share = 1) => Stereo.SetGainT(share);

    [Icon("lock"), Owned]
    public void FindRecords()
    {
        // GetOrMake gives a tune without a save entry one that can be marked.
        foreach (CarMusicConfig tune in world.musicDb.configs) world.Data.gpd.musicSaves.GetOrMake(tune.uid).found = true;
    }

    public void BreakPanes()
    {
        foreach (BreakOffCarPart pane in Stereo.car.breakOffCarParts) pane.glass?.Break();
    }

    public void MendPanes() => Stereo.car.Assembler?.Breakage.RefreshBreakoffCarParts();
}
