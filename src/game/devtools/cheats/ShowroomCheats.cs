namespace Kestrum;

[Cheats("Car", "car-body")]
sealed class ShowroomCheats(GameWorld world)
{
    /// <summary>Through all cars again and again, as quickly as they come; tells how long that takes without others on the machine, and what stayed behind.</summary>
    [Icon("repeat")]
    public async Task<string> LookThroughCars(int times = 100)
    {
        CarsShopUI cars = Stage.Current.Scenes.FindFirst<CarsShopUI>() ?? throw new DemoFailure("only in the showroom");
        CarOnShow onShow = Stage.Current.Scenes.FindFirst<GarageEntryPoint>()!.OnShow;
        ECarID[] all = [.. world.carsDb.meta.Where(static car => car.Value is { visibleInShop: true, selectableInShop: true }).Select(static car => car.Key)];
        var worked = new List<double>();
        long before = 0;
        for (int i = -all.Length; i < times; i++)
        {
            if (i == 0) before = await Kept(); // by now everything has been there once
            double begun = Measurement.Worked().Main;
            cars.Choose(all[(i + all.Length) % all.Length]);
            await onShow.Changing;
            worked.Add(Measurement.Worked().Main - begun);
            await Stage.Current.Tasks.NextFrame();
        }
        string first = string.Join(", ", worked.Take(all.Length).Select(static time => $"{time:F0}"));
        double[] later = [.. worked.Skip(all.Length).Order()];
        return $"first {first} ms; then {later[later.Length / 2]:F0}, at most {later[^1]:F0}; {(await Kept() - before) / 1e6:F1} MB more";

        // With one car there, as when he goes home.
        async Task<long> Kept()
        {
            onShow.Expect();
            for (int frame = 0; frame < 60; frame++) await Stage.Current.Tasks.NextFrame();
            return GC.GetTotalMemory(forceFullCollection: true);
        }
    }
}
