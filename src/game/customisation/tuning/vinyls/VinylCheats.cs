/*
 * Fills, measures and empties the car's vinyls through its DecalsManager. Both ways of sticking
 * cast a ray at the car with MakeNewDecalAndStartEdit and, where it hits, close the edit with
 * ConfirmEdited before anything else is begun. The manager must have been given the car's save by
 * InitDecals before that. MeasureDragging needs vinyls that are there already.
 */
using System.Diagnostics;
using System.Globalization;

namespace Kestrum;

/// <summary>Cars full of vinyls, without an evening at the shop.</summary>
[Cheats("Vinyls", "tune-vinyl")]
sealed class VinylCheats(GameWorld world)
{
    CarView Car => world.mainCarView ?? throw new DemoFailure("there is no car here");

    [Owned]
    public void OwnAllVinyls()
    {
        foreach (string id in world.vinylsDb.vinylsData.Keys) world.ds.GetData<VinylsSaves>()!.metaSaves![id] = new VinylMetaSave(id, true);
    }

    /// <summary>All round the car, each another one.</summary>
    [Owned]
    public void StickVinyls(int count = 20)
    {
        Stage.Current.Tasks.Forget(Stick());

        async Task Stick()
        {
            DecalsManager vinyls = Car.decalsManager;
            await vinyls.InitDecals(world.ds.GetData<VinylsSaves>()!.GetOrAdd(Car.carId));
            string[] ids = [.. world.vinylsDb.vinylsData.Keys];
            // The seed is fixed, so the same car gets the same places at each run.
            var chance = new Random(5);
            int made = 0;
            // A ray may miss, and only a hit raises made. The second bound ends the search: 20
            // vinyls get at most 600 tries.
            for (int i = 0; made < count && i < count * 30; i++)
            {
                float round = chance.NextSingle() * MathF.Tau;
                // The aim lies in a box within the car: up to 0.6 to either side, 0.4 to 1.2 high,
                // up to 1.8 along its length. The ray starts 5 away from there on a circle, and up
                // to 4 higher, so it comes from outside.
                Vector3 aim = Car.Transform.PointToWorld(new Vector3((chance.NextSingle() - 0.5f) * 1.2f, 0.4f + chance.NextSingle() * 0.8f, (chance.NextSingle() - 0.5f) * 3.6f));
                Vector3 from = aim + new Vector3(MathF.Cos(round) * 5, chance.NextSingle() * 4, MathF.Sin(round) * 5);
                // Steps of seven mix the kinds: with 10 ids the order is 0, 7, 4, 1, 8. After a
                // miss the same picture is tried on another ray.
                if (!vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, ids[made * 7 % ids.Length], from, Vector3.Normalize(aim - from))) continue;
                vinyls.ConfirmEdited();
                made++;
            }
            Stage.Current.Log.Info($"{made} vinyls, {vinyls.Bytes / 1e6f:F1} MB");
        }
    }

    /// <summary>Where one looks; "bars" is short for vinyls/equalizer/bars, and needs a window.</summary>
    public async Task StickVinyl(string name = "ferry")
    {
        (string id, VinylMetaData meta) = world.vinylsDb.vinylsData.FirstOrDefault(one => one.Key.EndsWith($"/{name}", StringComparison.Ordinal));
        // When nothing fits, FirstOrDefault gives an empty pair, whose key is null. The slash
        // before the name lets only a whole last part fit: "bars" does not find "sidebars".
        if (id == null) throw new DemoFailure($"there is no vinyl '{name}'");
        DecalsManager vinyls = Car.decalsManager;
        if (vinyls.VinylsData == null) await vinyls.InitDecals(world.ds.GetData<VinylsSaves>()!.GetOrAdd(Car.carId));
        DecalType type = meta.category == EVinylCategory.Equalizer ? DecalType.Equalizer : DecalType.OnBody;
        if (!vinyls.MakeNewDecalAndStartEdit(type, id, Stage.Current.Drawing.Camera!)) throw new DemoFailure("there is no car where one looks");
        vinyls.ConfirmEdited();
    }

    /// <summary>Drags one of them about for a while, and tells what a frame of that costs here and on all processors.</summary>
    public async Task<string> MeasureDragging(bool lowest = false)
    {
        const int Frames = 240;
        DecalsManager vinyls = Car.decalsManager;
        // There must be at least one vinyl on the car, as either index fails on an empty list.
        Vinyl dragged = lowest ? vinyls.ActiveVinyls[0] : vinyls.ActiveVinyls[^1];
        // The way runs against the normal, into the body, and each ray starts outside it, at place
        // - way. The sine swings the aim by 0.2 along the vinyl's up, nearly four times in 240
        // frames. The still run is timed before the edit begins, so that taking it off leaves only
        // the cost of dragging.
        Vector3 place = Car.visibleRoot.Transform.PointToWorld(dragged.Place), way = -Car.visibleRoot.Transform.DirectionToWorld(dragged.Normal), side = Car.visibleRoot.Transform.DirectionToWorld(dragged.Up);
        (double still, double stillHere) = await Time(static _ => { });
        vinyls.Edit(dragged);
        (double moving, double here) = await Time(frame => vinyls.Move(place - way + side * (0.2f * MathF.Sin(frame * 0.1f)), way));
        vinyls.ConfirmEdited();
        return string.Create(CultureInfo.InvariantCulture, $"{here - stillHere:F2} ms a frame, {moving - still:F2} over all threads; {vinyls.Bytes / 1e6f:F1} MB");

        // Others may need the processors, too, so that a clock would tell more of them.
        static async Task<(double All, double Here)> Time(Action<int> work)
        {
            (TimeSpan all, TimeSpan here) = Used();
            for (int i = 0; i < Frames; i++)
            {
                work(i);
                await Stage.Current.Tasks.NextFrame();
            }
            (TimeSpan allThen, TimeSpan hereThen) = Used();
            // Processor time as a mean: 2400 ms more after 240 frames are 10 ms a frame.
            return ((allThen - all).TotalMilliseconds / Frames, (hereThen - here).TotalMilliseconds / Frames);
        }

        static (TimeSpan All, TimeSpan Here) Used()
        {
            using var process = Process.GetCurrentProcess();
            // The first thread has the number of the process.
            foreach (ProcessThread thread in process.Threads)
                if (thread.Id == process.Id)
                    return (process.TotalProcessorTime, thread.TotalProcessorTime);
            // Where no thread bears the number of the process, the time of the first thread stays
            // zero and the answer begins with 0.00 ms; the figure over all threads still counts.
            return (process.TotalProcessorTime, default);
        }
    }

    public void PeelOffVinyls()
    {
        // The entry goes from the saves, and the car is shown with an empty one that is not
        // stored. The next GetOrAdd makes the entry anew.
        world.ds.GetData<VinylsSaves>()!.vinylsPerCar.Remove(Car.carId);
        Stage.Current.Tasks.Forget(Car.decalsManager.InitDecals(new CarVinylSave()));
    }
}
