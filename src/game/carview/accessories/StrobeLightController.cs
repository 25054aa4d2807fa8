/*
 * Runs a car's strobe lights as one group with one lamp and one siren. Switch sets the state,
 * starts or rests the lights and enables the component. From then on EveryFrame moves the lights
 * on, hands their light to the lamp, and disables the component once all is off. The lamp hangs on
 * the first light of the list, or on the one being edited.
 */
namespace Kestrum;

/// <summary>All strobe lights of a car. They share one lamp that lights up what stands around: more would cost much and show little.</summary>
public sealed partial class StrobeLightController : Component, IEveryFrame
{
    const float LampHeight = 0.12f, LampRange = 14;

    // Out of a light's glass, and a little down to the road.
    static readonly Vector3 sideways = new(1, 0, -0.25f);

    readonly List<StrobeLightView> strobes = [];
    Lamp? lamp;
    CarSound? siren;

    public int StrobesCount => strobes.Count;
    public bool isActive { get; private set; }
    public bool isLoud { get; private set; }

    public bool HasStrobes() => strobes.Count > 0;
    public bool Has(StrobeData data) => strobes.Exists(strobe => strobe.IsAlive() && strobe.data == data);

    public StrobeLightView? GetStrobeClosestToOther(StrobeLightView myStrobe) =>
        strobes.Where(strobe => strobe.IsAlive() && strobe != myStrobe).MinBy(strobe => Vector3.DistanceSquared(strobe.Transform.Position, myStrobe.Transform.Position));

    public void AddStrobeView(StrobeLightView view)
    {
        MiscUtils.SafeAdd(strobes, view);
        PlaceLamp(strobes[0]);
    }

    public void RemoveStrobeView(StrobeLightView view)
    {
        // Before it leaves the list, since Switch no longer reaches it afterwards and its glow
        // would stay.
        view.Rest();
        strobes.Remove(view);
        if (!HasStrobes()) Off();
        else PlaceLamp(strobes[0]);
    }

    public void On() => Switch(HasStrobes(), loud: false);
    public void OnWithSound() => Switch(HasStrobes(), loud: true);
    public void Off() => Switch(false, loud: false);

    /// <summary>From off to loud to quiet, as one button does it.</summary>
    public void SwitchOn()
    {
        if (!isActive) OnWithSound();
        else if (isLoud) On();
        else Off();
    }

    public void EveryFrame(float seconds)
    {
        float brightness = 0;
        // The last lit one in the list sets the lamp: with 0.4 from the first and 0.2 from the
        // third, it shines at 0.2 in the third's color.
        foreach (StrobeLightView strobe in strobes)
            if (strobe.IsAlive() && strobe.Flash(seconds, out Color color) is > 0 and var light)
                (brightness, lamp!.Color) = (light, color);
        lamp?.Brightness = brightness;
        siren?.Sustain(isLoud ? 1 : 0);
        if (!isActive && !isLoud) Enabled = false;
    }

    protected override void OnCreated() => Enabled = false;

    void Switch(bool on, bool loud)
    {
        if (!on && !isActive) return;
        (isActive, isLoud) = (on, loud);
        if (loud) siren ??= new CarSound(this, Quorv_Settings.Instance.AnyStrobeSound());
        foreach (StrobeLightView strobe in strobes)
            if (on && !strobe.ignored) strobe.Begin();
            else strobe.Rest();
        // Also when switching off: one more frame must bring the lamp and the siren to 0 before
        // EveryFrame disables itself.
        Enabled = true;
    }

    void PlaceLamp(StrobeLightView strobe)
    {
        if (!lamp.IsAlive()) lamp = new SceneObject("strobe lamp").Add(new Lamp { Range = LampRange, Brightness = 0 });
        // Under the rotation point, so that a beam turns with it.
        lamp.Object.SetParent(strobe.rotationPoint ?? strobe.Object, keepWorldPose: false);
        lamp.Cone = strobe.beam;
        // A beam leaves sideways, about 14 degrees downward; without one the direction does not
        // matter.
        lamp.Transform.SetLocalPose(new Vector3(0, 0, LampHeight), strobe.beam > 0 ? Angles.LookAlong(sideways) : Quaternion.Identity);
    }
}
