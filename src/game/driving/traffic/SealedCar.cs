namespace Kestrum;

/// <summary>
/// For a car that nobody takes apart or sits down in: what lies under its hood and below its dashboard is not drawn. That is
/// half of all there is to it.
/// </summary>
public sealed class SealedCar : Component
{
    /// <summary>With all that hangs below them.</summary>
    static readonly string[] unseen =
    [
        "engine", "axle front", "axle rear", "radiator", "coolant tank", "washer tank", "fuel tank", "battery", "master cylinder", "air filter",
        "hub fl", "hub fr", "hub rl", "hub rr", "caliper assembly fl", "caliper assembly fr", "caliper assembly rl", "caliper assembly rr",
        "mus_controls", "mus_main", "mus_amp", "nos", "pedal brake", "pedal clutch", "pedal gas", "handbrake", "gear lever", "steering column", "ignition key",
        "dial fuel", "dial revs", "dial speed", "dial temperature", "needle fuel", "needle revs", "needle speed", "needle temperature",
    ];

    protected override void OnCreated()
    {
        List<MeshView> views = [];
        foreach (string part in unseen)
        {
            views.Clear();
            Object.FindBelow(part)?.GetInTree(views, includeInactive: true);
            foreach (MeshView view in views) view.Enabled = false;
        }
    }
}
