namespace Kestrum;

/// <summary>A piece of sheet metal or glass that was hit, with the mesh it shared with others before.</summary>
sealed class DentedPanel(MeshView view)
{
    const string Paint = "paint_color", Plate = "plate ", Bumper = "bumper ", DoorCard = " card";
    const float LongestEdge = 0.065f; // metres; finer folds are not seen
    const float Scratched = 0.35f;

    static readonly string[] softSlots = [Paint, "glass", "lens_clear", "lens_red", "lens_orange", "lens_white"];
    static readonly string[] softPlaces = ["bumper front", "bumper back", "grille", "radiator"];

    // A crash bends a hundred panels at once. They take turns, so that the game itself never waits for a processor.
    static readonly TaskFactory beside = new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(Environment.ProcessorCount / 4, 1)).ConcurrentScheduler);

    readonly Mesh whole = view.Mesh!;
    BentMesh? bent;
    Task bending = Task.CompletedTask;
    bool isRepaired;

    /// <summary>What is inside stays as it is: nobody sees it.</summary>
    public static bool CanDent(MeshView view) => view.Mesh is { } mesh
        && (IsPlate(view) || IsDoorCard(view) || Array.IndexOf(softPlaces, view.Object.Name) >= 0 || mesh.Slots.Any(static slot => Array.IndexOf(softSlots, slot.Name) >= 0));

    /// <summary>Beside the game: a frame or two later nobody minds, but a picture that stands still for so long.</summary>
    public Task Bend(in Dent dent, in Matrix4x4 toCar, in Matrix4x4 fromCar, float most)
    {
        var here = new DentInPart(dent, toCar, fromCar)
        {
            Middle = IsPlate(view) ? whole.Bounds.Center : null,
            Share = IsDoorCard(view) ? 1.3f : view.Object.Name.StartsWith(Bumper, StringComparison.Ordinal) ? 0.8f : 1,
        };
        return bending = Bend(here, dent.Reach.Placed(fromCar), dent.Middle.Placed(fromCar), most, bending);
    }

    public void Repair()
    {
        isRepaired = true;
        if (!view.IsAlive()) return;
        view.Mesh = whole;
        if (view.Changes.TryGetValue(Paint, out MaterialChange? paint)) paint.Wear = null;
    }

    async Task Bend(DentInPart dent, Bounds reach, Bounds middle, float most, Task before)
    {
        await before.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        await beside.StartNew(() => (bent ??= new BentMesh(whole)).Bend(dent, reach, middle, most, LongestEdge));
        Mesh made = bent!.Mesh;
        await view.Stage.Drawing.ShowAhead(made);
        if (isRepaired || !view.IsAlive()) return;
        view.Mesh = made;
        if (whole.Slots.Any(static slot => slot.Name == Paint)) view.Change(Paint).Wear = Scratched;
    }

    static bool IsPlate(MeshView view) => view.Object.Name.StartsWith(Plate, StringComparison.Ordinal);
    static bool IsDoorCard(MeshView view) => view.Object.Name.EndsWith(DoorCard, StringComparison.Ordinal);
}
