namespace Kestrum;

/// <summary>A line for each thing that can be washed, for whoever holds the lance.</summary>
public sealed class PaintableSurfaceUI : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Authored] List<PaintableSurface> surfaces = [];
    [Authored] Template line = null!;
    [Authored] SceneObject plate = null!, list = null!;

    public void EveryFrame(float seconds) => plate.Active = world.player is { DoRaycast: true, state.entHeldMain: PaintCleaner };

    protected override void OnStarted()
    {
        foreach (PaintableSurface surface in surfaces) line.Spawn<PaintableSurfaceUILineItem>(list)!.Bind(surface);
    }
}
