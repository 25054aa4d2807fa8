namespace Kestrum;

/// <summary>All lamps of a car. The model tells where they are and when they shine.</summary>
public sealed class Quorv_Lights : Component
{
    const float BlinkSeconds = 1, DullestGlass = 0.3f;

    // Down the road and a little to the ground; a lamp's model looks up at its glass.
    static readonly Quaternion ahead = Angles.ToRotation(new Vector3(-88.4f, 0, 0));

    // The relay ticks behind the dials.
    static readonly Vector3 relay = new(0, 0.75f, 0.75f);

    public LampKind[] kinds = [];

    /// <summary>Lamps that models do not note, such as fog lights in a bumper, by how the place of their part begins.</summary>
    public LampKind[] additionalLights = [];

    /// <summary>How much of its headlights falls on the road, 0 to 1.</summary>
    [NotAuthored] public float OnRoad { get; set; } = 1;

    /// <summary>How much its headlights dazzle whoever looks at it, 0 to 1. Below 1 their glass shines more faintly, too.</summary>
    [NotAuthored] public float Glare { get; set; } = 1;

    readonly List<Quorv_Light> lights = new(12);
    readonly List<Lens> lenses = [];
    CarSound? blinker;

    /// <summary>Whether headlights shine on the road, if the player may choose that.</summary>
    public static Func<bool>? LightRoad { get; set; }

    public Quorv_CarController? CarController { get; private set; }
    public IReadOnlyList<Quorv_Light> Lights => lights;

    /// <summary>Call it again after parts were changed.</summary>
    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Collect(car);
        car.LightsFlags.tailLightFound = car.LightsFlags.highBeamLightFound = false;
        car.LightsFlags.realtime = LightRoad?.Invoke() ?? car.LightsFlags.realtime;
        foreach (Quorv_Light light in lights)
        {
            light.Init(car);
            if (light.lightType == Quorv_Light.LightType.Taillight) car.LightsFlags.tailLightFound = true;
            if (light.lightType == Quorv_Light.LightType.Headlight_HighBeam) car.LightsFlags.highBeamLightFound = true;
        }
        blinker ??= new CarSound(this, Quorv_Settings.Instance.blinkerSoundID, localPosition: relay);
        Enabled = active;
    }

    public void TurnOn(bool on) => Enabled = on;

    protected override void OnDisabled()
    {
        Darken();
        blinker?.Sustain(0);
    }

    void Darken()
    {
        foreach (Lens lens in lenses)
        {
            lens.Light = 0;
            lens.Show();
        }
        foreach (Quorv_Light light in lights) light.Darken();
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        ref QuorvLightsFlags flags = ref car.LightsFlags;
        flags.brakeLights = car.brakeInput_V >= 0.1f && car.Inputs is not { IsCaught: true };
        flags.reverseLights = car.reversingNow;
        bool blinks = flags.indicatorsLeft || flags.indicatorsRight || flags.indicatorsAll;
        car.indicatorTimer = blinks ? car.indicatorTimer + seconds : 0;
        if (car.indicatorTimer >= BlinkSeconds) car.indicatorTimer = 0;
        blinker?.Sustain(blinks ? 1 : 0);

        foreach (Lens lens in lenses) lens.Light = 0;
        foreach (Quorv_Light light in lights)
        {
            if (light.IsDestroyed) continue;
            light.Shine(seconds);
            if (light.Lens is { } lens) lens.Light = MathF.Max(lens.Light, light.cachedIntensity * (DullestGlass + (1 - DullestGlass) * Glare));
        }
        foreach (Lens lens in lenses) lens.Show();
    }

    void Collect(Quorv_CarController car)
    {
        Darken(); // what has come off glows no more
        lights.Clear();
        lenses.Clear();
        List<Extras> notes = [];
        car.VisibleRoot.GetInTree(notes, includeInactive: true);
        foreach (Extras note in notes)
            if (note.Text("kind") == "lamp" && kinds.FirstOrDefault(kind => kind.name == note.Text("light")) is { } kind)
                Add(note.Object, note.Object.Parent!.Get<MeshView>(), kind, car);

        List<MeshView> views = [];
        car.VisibleRoot.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
        {
            string place = view.Object.Get<ICarPart>()?.PlaceID ?? view.Object.Name;
            foreach (LampKind kind in additionalLights)
                if (place.StartsWith(kind.name, StringComparison.Ordinal) && view.Mesh?.Slots.Any(slot => slot.Name == kind.slot) == true)
                    Add(view.Object, view, kind, car);
        }
    }

    void Add(SceneObject at, MeshView? view, LampKind kind, Quorv_CarController car)
    {
        Quorv_Light light = at.Get<Quorv_Light>() ?? Make(at, view, kind, car);
        lights.Add(light);
        if (light.Lens is { } lens && !lenses.Contains(lens)) lenses.Add(lens);
    }

    Quorv_Light Make(SceneObject at, MeshView? view, LampKind kind, Quorv_CarController car)
    {
        var light = at.Add<Quorv_Light>();
        bool isRight = car.Transform.PointToLocal(at.Transform.Position).X > 0;
        light.lightType = kind.type == Quorv_Light.LightType.IndicatorLeftLight && isRight ? Quorv_Light.LightType.IndicatorRightLight : kind.type;
        light.emissiveColor = kind.color;
        light.lightPartPlaceId = at.GetUpwards<ICarPart>(includeInactive: true)?.PlaceID ?? "";
        if (view != null) (light.Lens, light.Glass) = (LensOf(view.Change(kind.slot), kind), view.Change("lens_clear"));
        light.lightSource = Spawn<Lamp>(kind.beam, at);
        light.lensFlare = Spawn<LensFlare>(kind.flare, at);
        return light;
    }

    Lens LensOf(MaterialChange change, LampKind kind) =>
        lenses.Find(lens => lens.Change == change) ?? new Lens(change, kind.glow) { Color = kind.color };

    static T? Spawn<T>(Template? template, SceneObject at) where T : Component
    {
        if (template?.Spawn<T>(at) is not { } made) return null;
        made.Transform.LocalRotation = ahead;
        made.Enabled = false;
        return made;
    }
}
