namespace Kestrum;

public enum ETrafficLight { Green, Yellow, Red, Dark }

/// <summary>
/// A light at the roadside, for those who drive towards it. All with the same round agree with each other; one that was run over
/// says nothing until it stands again.
/// </summary>
[Needs<StreetLight>]
public sealed class TrafficSignal : Component, IEveryFrame
{
    const float Bright = 2.2f;

    /// <summary>In seconds; what is left of the round is green.</summary>
    public float round = 28, yellow = 2.5f, red = 11;

    /// <summary>So much later in its round than others.</summary>
    public float later;
    public MeshView redLamp = null!, yellowLamp = null!, greenLamp = null!;

    ETrafficLight? shown;
    StreetLight mast = null!;

    /// <summary>Where on the road one stops for it, and for whom it is: 1 for those who drive along the line.</summary>
    [NotAuthored] public float Along { get; set; }
    [NotAuthored] public int Way { get; set; }
    [NotAuthored] public ETrafficLight Light { get; set; }

    /// <summary>Whoever comes has to wait, or will soon.</summary>
    public bool IsClosed => Light is ETrafficLight.Yellow or ETrafficLight.Red;

    protected override void OnCreated() => mast = Object.Get<StreetLight>()!;

    public void EveryFrame(float seconds)
    {
        double at = (Stage.Clock.Seconds + later) % round;
        Light = mast.IsBroken ? ETrafficLight.Dark : at < red ? ETrafficLight.Red : at < round - yellow ? ETrafficLight.Green : ETrafficLight.Yellow;
        if (Light == shown) return;
        shown = Light;
        Set(redLamp, "lens_red", new Color(1, 0.09f, 0.05f), Light == ETrafficLight.Red);
        Set(yellowLamp, "lens_orange", new Color(1, 0.52f, 0.06f), Light == ETrafficLight.Yellow);
        Set(greenLamp, "lens_green", new Color(0.12f, 1, 0.42f), Light == ETrafficLight.Green);
    }

    /// <summary>Which lane it is for, and where: its lamps look at those who come.</summary>
    internal void TakePlace(DrivingLine line)
    {
        Along = line.Find(Transform.Position);
        Way = Vector3.Dot(Transform.Forward, line.Forward(Along)) < 0 ? 1 : -1;
    }

    internal static void Set(MeshView lamp, string glass, Color color, bool isOn)
    {
        MaterialChange look = lamp.Change(glass);
        // In the sun, glass that is off would look as if it were on.
        look.Color = isOn ? color : new Color(color.R * 0.4f, color.G * 0.4f, color.B * 0.4f);
        (look.Glow, look.GlowStrength) = (color, isOn ? Bright : 0);
    }
}
