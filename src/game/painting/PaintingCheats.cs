/*
 * Finishes surfaces outright, or measures what working on them costs, on the car of the current
 * player. Both ways of finishing pick from the canvases that have an enabled surface and end in
 * the same helper, which demands a running surface job.
 */
namespace Kestrum;

/// <summary>Work on surfaces without the work.</summary>
[Cheats("Orders", "paint")]
sealed class PaintingCheats(GameWorld world)
{
    IEnumerable<string> Surfaces => Canvases.Select(canvas => canvas.entityUID);

    /// <summary>As if somebody had gone over all of it with the right tool.</summary>
    public void FinishSurface([OneOf(nameof(Surfaces))] string surface)
    {
        if (Canvases.FirstOrDefault(canvas => canvas.entityUID == surface) is not { } canvas) throw new DemoFailure($"nobody wants '{surface}' worked on");
        Finish(canvas);
    }

    /// <summary>All that this step of the order asks for.</summary>
    public void FinishSurfaces()
    {
        // The query is lazy and reads the live list, so it is copied before finishing can change
        // what it reads.
        foreach (PaintCanvas canvas in Canvases.ToList()) Finish(canvas);
    }

    public string MeasureStrokes() =>
        Canvases.FirstOrDefault() is { } canvas ? PaintingMeasure.OfStrokes(Assembler!, canvas, new Brush { brushColor = new Color(0.62f, 0.88f, 0.78f), grain = 0.5f, grainSize = 0.01f }) : throw new DemoFailure("no surface is to be worked on");

    public Task<string> MeasureSetUps() => PaintingMeasure.OfSetUps(world, ["base", "hood", "trunk", "door fl", "door fr", "bumper front"]);

    CarAssembler? Assembler => world.player?.assembler;
    /// <summary>
    /// Empty without a player or a car: naming a surface then fails with a message, while finishing
    /// all does nothing.
    /// </summary>
    IEnumerable<PaintCanvas> Canvases => Assembler?.Surfaces.PaintCanvases.Where(canvas => canvas.paintSurfaces.Exists(surface => surface.Enabled)) ?? [];

    void Finish(PaintCanvas canvas)
    {
        if (Assembler!.Surfaces.SurfaceJob == null) throw new DemoFailure("no surface is to be worked on");
        Assembler.Surfaces.FinishSurface(canvas);
    }
}
