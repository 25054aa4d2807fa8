/*
 * Times strokes on one canvas and the setting up of whole order cars, and returns each result as a
 * sentence. Both warm up before the baseline for memory is taken, so that what is made only once
 * does not count as a cost of every round.
 */
using System.Diagnostics;

namespace Kestrum;

/// <summary>What the work on surfaces costs.</summary>
static class PaintingMeasure
{
    const int Strokes = 600, SetUps = 20;

    /// <summary>Of the part that is aimed at, with drawing included where there is no graphics card.</summary>
    public static string OfStrokes(CarAssembler assembler, PaintCanvas canvas, Brush brush)
    {
        var times = new double[Strokes];
        Vector3[] spots = [.. canvas.paintSurfaces[0].cells.Where(cell => !cell.ignored).Select(cell => canvas.Transform.PointToWorld(cell.center))];
        // Two units along the normal of the first usable cell, measured from the origin of the
        // canvas; every stroke is cast from here.
        Vector3 eyes = canvas.Transform.PointToWorld(canvas.paintSurfaces[0].cells.First(cell => !cell.ignored).normal * 2);
        // Outside the clock and the byte count, so that work done only on the first stroke
        // distorts neither.
        Stroke(0);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Strokes; i++)
        {
            long begun = Stopwatch.GetTimestamp();
            Stroke(i);
            times[i] = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        }
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        // Sorted, the times can be read by rank: of 600, index 300 is the median and index 594
        // leaves only five slower ones.
        Array.Sort(times);
        return $"a stroke takes {times[Strokes / 2]:0.000} ms, one in a hundred {times[Strokes * 99 / 100]:0.000}, and {allocated / (double)Strokes:0.0} bytes";

        // Spots are reused in a circle, so with 250 of them stroke 599 lands on spot 99. Even
        // strokes pass as the right color and odd ones as wrong.
        void Stroke(int i) => assembler.Surfaces.ApplyPaintInstrument(eyes, spots[i % spots.Length] - eyes, brush, isColorCorrect: i % 2 == 0);
    }

    /// <summary>Sets a customer's car up for one order after another.</summary>
    public static async Task<string> OfSetUps(GameWorld world, List<string> parts)
    {
        long first = 0;
        double slowest = 0;
        // Of these 23 rounds the first three stay out of the memory figure, but the slowest time
        // covers all of them.
        for (int i = 0; i < SetUps + 3; i++)
        {
            if (i == 3) first = Used(); // by then all that is kept has been made
            SceneObject place = new("order");
            Stage.Current.Scenes.Active.Add(place);
            CarView car = (await world.carSpawner!.SpawnOrderCar(ECarID.ClerkOrder, place.Transform, limitParts: true))!;
            long begun = Stopwatch.GetTimestamp();
            car.Assembler!.Surfaces.AddPaintCanvasToAllParts([.. parts.Select(part => new PartPaintConfig { partId = part })], useBaseCarColor: true, Color.White, []);
            slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            await Stage.Current.Tasks.NextFrame();
            car.Assembler.Dispose();
            Stage.Current.Scenes.Unload(car.carId.ToString());
            place.Destroy();
            await Stage.Current.Tasks.NextFrame();
            Stage.Current.Content.FreeUnused();
        }
        return $"setting up {parts.Count} surfaces takes {slowest:0} ms at most; {SetUps} orders left {(Used() - first) / 1e6:0.0} MB behind";

        static long Used()
        {
            // Collects and lets finalizers run first, so that garbage still waiting for them
            // weighs less in the private memory of the process.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            using Process process = Process.GetCurrentProcess();
            return process.PrivateMemorySize64;
        }
    }
}
