/*
 * Measures what one rebuild of a shape costs in time and how much memory stays held, by scaling
 * the corners of the first shape found in the scenes and rebuilding it after each change.
 */
namespace Kestrum;

[Cheats("Shapes", "world")]
static class ShapeCheats
{
    /// <summary>As if somebody pulled at all its corners; in processor time of the game's own thread.</summary>
    [Icon("clock")]
    public static string TimeRebuilds(int times = 1000)
    {
        CustomMeshBuilder builder = Stage.Current.Scenes.FindFirst<CustomMeshBuilder>() ?? throw new DemoFailure("there is no shape here");
        Rebuild(200); // as quick as it gets
        (long memory, double begun) = (GC.GetTotalMemory(forceFullCollection: true), Measurement.Worked().Main);
        Rebuild(times);
        double each = (Measurement.Worked().Main - begun) / times;
        return $"{each:F2} ms each, {(GC.GetTotalMemory(forceFullCollection: true) - memory) / 1e6:F1} MB more";

        void Rebuild(int count)
        {
            for (int i = 1; i <= count; i++)
            {
                // Odd rounds shrink by 1.01 and even ones grow by it, so an even count ends at
                // about the old size and an odd one about 1% smaller.
                for (int corner = 0; corner < builder.currentData.corners.Count; corner++) builder.currentData.corners[corner] *= i % 2 == 0 ? 1.01f : 1 / 1.01f;
                if (builder.Rebuild() is var fault && fault != EShapeFault.None) throw new DemoFailure($"this one cannot be built: {fault}");
            }
        }
    }
}
