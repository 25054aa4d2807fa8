/*
 * Turns the steering wheel and needles of a car's model and lights its dials. Init looks the
 * pieces up by name under the visible root and pairs each with a function that reads its value
 * from the car. QuorvUpdate then turns them and lets the dials' glow and the lamp follow the low
 * beams. Axes, sweeps and full-scale numbers come from the notes on the model.
 */
namespace Kestrum;

/// <summary>The steering wheel and the needles, where the model of the car has them.</summary>
public sealed class Quorv_Visual_Dashboard : CarDials
{
    const float ColdestShown = 30, HottestShown = 130;

    /// <summary>How far the steering wheel turns for a degree of the front wheels.</summary>
    public float steeringAngleMultiplier = 3;

    /// <summary>Of the dials, while the headlights are on.</summary>
    public Color interiorLight = new(1, 0.72f, 0.42f);

    readonly List<Part> parts = [];
    readonly List<MaterialChange> dials = [];
    Lamp? lamp;
    /// <summary>
    /// Null until the first update, so that the glow is set once even if the lights are off.
    /// </summary>
    bool? isLit;

    /// <summary>Something that turns about an axis, from where the model has it.</summary>
    sealed class Part(SceneObject thing, Vector3 axis, float sweep, Func<Quorv_CarController, float> read)
    {
        readonly Quaternion rest = thing.Transform.LocalRotation;
        /// <summary>
        /// No comparison with NaN holds, so the first Turn is never skipped.
        /// </summary>
        float shown = float.NaN;

        public SceneObject Thing => thing;

        public void Turn(Quorv_CarController car)
        {
            float next = read(car) * sweep;
            // Measured from the angle last shown, not last read: slow changes add up until they
            // pass 0.02 degrees.
            if (MathF.Abs(next - shown) < 0.02f) return;
            shown = next;
            thing.Transform.LocalRotation = rest * Quaternion.CreateFromAxisAngle(axis, next * (MathF.PI / 180));
        }
    }

    public Quorv_CarController? CarController { get; private set; }

    public override void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        // The pieces are collected once. A later call only swaps the car and the enabled state,
        // which works because the readers get the car passed in.
        if (parts.Count > 0) return;
        SceneObject root = car.VisibleRoot;
        Add(root, "steering wheel", steeringAngleMultiplier, static car => car.steerAngle);
        // The revs dial is noted in thousands: with 8 noted, 4000 rpm reads 4000 / 8000 = 0.5 of
        // the sweep.
        float revs = FullOf(root, "needle revs") * 1000, speed = FullOf(root, "needle speed");
        Add(root, "needle revs", 0, car => Math.Clamp(car.engineRPM / revs, 0, 1));
        Add(root, "needle speed", 0, car => Math.Clamp(MathF.Abs(car.speed) / speed, 0, 1));
        Add(root, "needle fuel", 0, static car => car.Object.Get<CarView>()?.Tanks.tankFuel is { } tank ? Math.Clamp(tank.amount01, 0, 1) : 0.6f);
        // 30 degrees read 0, 80 read 0.5 and 130 read 1; Temperature caps the upper end.
        Add(root, "needle temperature", 0, static car => (Temperature(car) - ColdestShown) / (HottestShown - ColdestShown));
        CollectDials(root);
    }

    protected internal override void QuorvUpdate(Quorv_CarController car)
    {
        foreach (Part part in parts)
            if (part.Thing.IsAlive())
                part.Turn(car);
        bool on = car.LightsFlags.lowBeamHeadlights;
        if (isLit != on) Light(on);
        if (lamp != null) lamp.Enabled = on && car.IsPlayers; // nobody looks into other cars from that near
    }

    void CollectDials(SceneObject root)
    {
        List<MeshView> views = [];
        root.FindBelow("dashboard")?.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
            for (int slot = 0; slot < view.Mesh?.Slots.Count; slot++)
            {
                string name = view.Mesh.Slots[slot].Name;
                if (name is not ("dial" or "needle")) continue;
                MaterialChange change = view.Change(name);
                // Its own color map serves as glow map, so the glow follows the picture on the
                // dial.
                change.GlowMap = view.MaterialOf(slot).ColorMap;
                dials.Add(change);
            }
        if (root.FindBelow("dial speed") is not { } middle) return;
        lamp = middle.AddChild("dial light").Add(new Lamp { Enabled = false, Color = interiorLight, Brightness = 0.05f, Range = 1 });
        lamp.Transform.LocalPosition = new Vector3(0, 0.05f, -0.16f);
    }

    void Light(bool on)
    {
        isLit = on;
        foreach (MaterialChange dial in dials) dial.Glow = on ? interiorLight : null;
    }

    /// <summary>Cars without a record are always as warm as they like to be.</summary>
    static float Temperature(Quorv_CarController car) =>
        car.Object.Get<CarView>() is { carData: not null } view ? MathF.Min(view.State.engineTemperature, HottestShown)
        : car.engineRunning ? CarUpkeep.TemperatureNormal : CarUpkeep.TemperatureCold;

    /// <summary>The last number on the dial.</summary>
    static float FullOf(SceneObject root, string needle) => root.FindBelow(needle)?.Get<Extras>()?.Number("full") ?? 0;

    /// <summary>Without a sweep, the one that the model notes.</summary>
    void Add(SceneObject root, string name, float sweep, Func<Quorv_CarController, float> read)
    {
        // A model without this piece, or without notes on it, just goes without: nothing is added
        // and nothing turns.
        if (root.FindBelow(name) is not { } thing || thing.Get<Extras>() is not { } notes) return;
        SceneObject turning = thing.Parent is { Name: SteeringWheelMaker.Column } column ? column : thing;
        // The reading times the sweep gives degrees: a needle at 0.5 with a noted sweep of 240
        // stands at 120, a steer angle of 10 times 3 turns the wheel by 30.
        parts.Add(new Part(turning, Vector3.Normalize(notes.Axis("axis")), sweep == 0 ? notes.Number("sweep") : sweep, read));
    }
}
