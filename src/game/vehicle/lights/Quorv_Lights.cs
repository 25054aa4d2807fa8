/*
 * Finds the lamps noted in a car's model, then keeps their light in step with the car. Init comes
 * first: it fills both lists through Collect, once, and makes the blinker's sound. QuorvUpdate
 * then sets the car's light flags, moves the blink timer on and lets each Quorv_Light work out its
 * brightness from both. Several lamps can share one Lens, so a lens takes the brightest of them
 * before Show writes it to the material.
 */
namespace Kestrum;

/// <summary>All lamps of a car. The model tells where they are and when they shine.</summary>
public sealed class Quorv_Lights : Component
{
    /// <summary>
    /// One blink. Quorv_Light shines while the timer is below 0.5, so a lamp is lit for one half
    /// and dark for the other.
    /// </summary>
    const float BlinkSeconds = 1;
    /// <summary>
    /// Leaves room for the high beam: in a shared reflector with a glow of 3, the low beam alone
    /// gives 0.5 * 3 = 1.5, the high beam 3.
    /// </summary>
    const float Dipped = 0.5f;

    // Down the road and a little to the ground; a lamp's model looks up at its glass.
    static readonly Vector3 beam = new(-88.4f, 0, 0);

    /// <summary>Of the headlights.</summary>
    public Template? flare;

    readonly List<Quorv_Light> lights = new(12);
    readonly List<Lens> lenses = [];
    CarSound? blinker;

    /// <summary>What the light does to its lens: the slot that glows, its colour, and how strongly. Colored glass that dazzles would look white.</summary>
    static readonly Dictionary<string, (Quorv_Light.LightType Type, string Slot, Color Color, float Glow)> kinds = new()
    {
        ["low beam"] = (Quorv_Light.LightType.Headlight_LowBeam, "reflector", new Color(1, 0.93f, 0.78f), 3),
        ["high beam"] = (Quorv_Light.LightType.Headlight_HighBeam, "reflector", new Color(1, 0.95f, 0.85f), 3),
        ["brake"] = (Quorv_Light.LightType.Brakelight, "lens_red", new Color(1, 0.02f, 0.01f), 1.2f),
        ["tail"] = (Quorv_Light.LightType.Taillight, "lens_red", new Color(1, 0.02f, 0.01f), 1.2f),
        ["reverse"] = (Quorv_Light.LightType.Reverselight, "lens_white", new Color(1, 0.96f, 0.9f), 3),
        ["turn"] = (Quorv_Light.LightType.IndicatorLeftLight, "lens_orange", new Color(1, 0.3f, 0.02f), 1.5f),
    };

    public Quorv_CarController? CarController { get; private set; }
    public IReadOnlyList<Quorv_Light> Lights => lights;

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        // A second Init finds the list filled and adds no lamp twice.
        if (lights.Count == 0) Collect(car);
        foreach (Quorv_Light light in lights)
        {
            if (light.lightType == Quorv_Light.LightType.Taillight) car.LightsFlags.tailLightFound = true;
            if (light.lightType == Quorv_Light.LightType.Headlight_HighBeam) car.LightsFlags.highBeamLightFound = true;
        }
        blinker ??= new CarSound(this, Quorv_Settings.Instance.blinkerSoundID);
    }

    public void TurnOn(bool on) => Enabled = on;

    protected override void OnDisabled()
    {
        // A material keeps its glow until told otherwise, so the zero has to be shown here and not
        // just stored.
        foreach (Lens lens in lenses)
        {
            lens.Light = 0;
            lens.Show();
        }
        foreach (Quorv_Light light in lights)
        {
            if (light.lightSource != null) light.lightSource.Enabled = false;
            if (light.Flare != null) light.Flare.Enabled = false;
        }
        blinker?.Sustain(0);
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        // By reference, so that what is written lands in the car's own flags, which Shine reads
        // below.
        ref QuorvLightsFlags flags = ref car.LightsFlags;
        flags.brakeLights = car.brakeInput_V >= 0.1f;
        flags.reverseLights = car.reversingNow;
        // Needed by the lamps that light the road only; glare and glowing lenses do without it.
        flags.realtime = car.IsPlayers || GameWorld.Self?.Data.gpd is { isRealtimeLight: true };
        bool blinks = flags.indicatorsLeft || flags.indicatorsRight || flags.indicatorsAll;
        // The remainder keeps the beat: 0.95 and a frame of 0.1 give 0.05, not 0. With nothing
        // blinking it rests at 0, so the next blink starts lit.
        car.indicatorTimer = blinks ? (car.indicatorTimer + seconds) % BlinkSeconds : 0;
        blinker?.Sustain(blinks ? 1 : 0);

        // The maximum below can only raise a lens, so each starts from 0, and none is shown before
        // all lamps have had their say. Lamps of 0.5 and 1 behind one glass give 1.
        foreach (Lens lens in lenses) lens.Light = 0;
        foreach (Quorv_Light light in lights)
        {
            light.Shine(car);
            if (light.Lens is { } lens) lens.Light = MathF.Max(lens.Light, light.cachedIntensity);
        }
        foreach (Lens lens in lenses) lens.Show();
    }

    void Collect(Quorv_CarController car)
    {
        List<Extras> notes = [];
        car.VisibleRoot.GetInTree(notes, includeInactive: true);
        foreach (Extras note in notes)
        {
            if (note.Text("kind") != "lamp" || !kinds.TryGetValue(note.Text("light"), out var kind)) continue;
            Quorv_Light light = note.Object.GetOrAdd<Quorv_Light>();
            // The model has one kind of turn lamp, and its side decides: at X = 0.7 it becomes the
            // right indicator, at -0.7 or 0 it stays the left.
            bool isRight = car.Transform.PointToLocal(note.Transform.Position).X > 0;
            if (kind.Type is Quorv_Light.LightType.Headlight_LowBeam) light.intensity = Dipped;
            light.lightType = kind.Type == Quorv_Light.LightType.IndicatorLeftLight && isRight ? Quorv_Light.LightType.IndicatorRightLight : kind.Type;
            light.emissiveColor = kind.Color;
            light.lightPartPlaceId = note.Object.GetUpwards<MainCarPart>(includeInactive: true)?.PlaceID ?? "";
            // The glass is the mesh the lamp hangs on. Without a mesh there it has no lens, but
            // can still light the road.
            if (note.Object.Parent!.Get<MeshView>() is { } view) (light.Lens, light.Glass) = (LensOf(view, kind.Slot, kind.Color, kind.Glow), view.Change("lens_clear"));
            if (kind.Type is Quorv_Light.LightType.Headlight_LowBeam) (light.lightSource, light.Flare) = (AddBeam(note.Object, cone: 52, range: 90, brightness: 1100), AddFlare(note.Object));
            if (kind.Type is Quorv_Light.LightType.Headlight_HighBeam) light.lightSource = AddBeam(note.Object, cone: 34, range: 200, brightness: 3200);
            lights.Add(light);
        }
    }

    Lens LensOf(MeshView view, string slot, Color color, float glow)
    {
        MaterialChange change = view.Change(slot);
        // Lamps that get the same MaterialChange share one Lens, or they would overwrite each
        // other's glow. The first lamp found sets its colour and strength.
        if (lenses.Find(lens => lens.Change == change) is { } known) return known;
        var made = new Lens(change, glow) { Color = color };
        lenses.Add(made);
        return made;
    }

    LensFlare? AddFlare(SceneObject at)
    {
        if (flare?.Spawn<LensFlare>(at) is not { } made) return null;
        made.Transform.LocalRotation = Angles.ToRotation(beam);
        made.Enabled = false;
        return made;
    }

    /// <summary>Narrow, or it would burn out the road before the bumper and leave nothing for what lies ahead.</summary>
    static Lamp AddBeam(SceneObject at, float cone, float range, float brightness)
    {
        // A child of its own, so that the tilt turns the light and not the lamp's object. It
        // starts dark until Shine enables it.
        SceneObject made = at.AddChild("beam");
        made.Transform.LocalRotation = Angles.ToRotation(beam);
        return made.Add(new Lamp { Enabled = false, Color = new Color(1, 0.93f, 0.8f), Brightness = brightness, Range = range, Cone = cone, Softness = 0.85f, IsHeadlight = true });
    }
}
