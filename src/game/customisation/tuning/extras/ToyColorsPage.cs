/*
 * Colors the toys fitted to the car, one at a time, as picked with the stepper. Begin gathers the
 * toys, ShowValues loads the color of the picked one into Tried, and Apply writes a change
 * straight into that toy's painter and data.
 */
namespace Kestrum;

/// <summary>Toys are colored for nothing, and at once.</summary>
public sealed class ToyColorsPage : ColorPage
{
    [Authored] Stepper which = null!;
    [Authored] Image icon = null!;

    /// <summary>
    /// Filled anew in Begin; the value of the stepper is an index into it.
    /// </summary>
    readonly List<ToyView> toys = [];

    protected override CarPartColor Tried { get; } = new();

    public override string? ObstacleOf(CarView car) => ToysOf(car).Any() ? null : RLM.Translate("tuning_none_fitted");

    /// <summary>
    /// Toys without a painter are left out, which is why the others can use Painter unchecked.
    /// </summary>
    static IEnumerable<ToyView> ToysOf(CarView car) => car.Accessories.toySocketList.SelectMany(static socket => socket.toys).Where(static toy => toy.IsAlive() && toy.Painter != null);

    protected override void OnCreated()
    {
        base.OnCreated();
        which.Changed.Add(_ => ShowValues());
    }

    protected override void Begin()
    {
        toys.Clear();
        toys.AddRange(ToysOf(Car));
        which.Options = [.. Enumerable.Range(1, toys.Count).Select(static number => $"{number}")];
        // The choice of the last visit may lie past the end: index 2 becomes 1 when only two toys
        // are left.
        which.SetQuietly(Math.Clamp(which.Value, 0, toys.Count - 1));
        which.Object.Active = toys.Count > 1;
        base.Begin();
    }

    protected override void ShowValues()
    {
        ToyView toy = toys[which.Value];
        // A toy that was never colored shows the color of its material.
        Tried.color = toy.data is { hasBeenColored: true } data ? data.color : toy.Painter!.GetMaterialColor();
        icon.Sprite = World.uiDb.toyIcons.GetValueOrDefault(toy.data!.type);
        base.ShowValues();
    }

    protected override void Apply()
    {
        ToyView toy = toys[which.Value];
        toy.Painter!.ApplyColor(Tried.color);
        (toy.data!.color, toy.data.hasBeenColored) = (Tried.color, true);
    }
}
