namespace Kestrum;

/// <summary>Which keys drive a car.</summary>
public sealed class DrivingKeys : Asset
{
    public Key[] throttle = [], brake = [], left = [], right = [], handbrake = [], nitro = [];
    public Key[] gearUp = [], gearDown = [], engine = [], camera = [], lookBack = [];
    public Key[] lights = [], leftIndicator = [], rightIndicator = [], hazard = [], strobes = [], horn = [], leave = [], backToRoad = [], hitch = [], doors = [], trunk = [], zoom = [], roof = [], gate = [], along = [], drift = [], seat = [], allSwitches = [];

    /// <summary>A gamepad has too few: while this is held, those of its cross do what stands behind it here.</summary>
    public Key[] more = [], moreDoors = [], moreTrunk = [], moreZoom = [], moreRoof = [], moreGate = [], moreHazard = [], moreDrift = [], moreSeat = [];
    public Key[] record = [], replay = [];

    /// <summary>How fast a key turns the steering to its end and lets it return, in shares a second: by speed in km/h.</summary>
    public Curve steeringPace = Curve.Through((0, 5), (100, 2));
    public Curve returnPace = Curve.Through((0, 7), (100, 5));

    /// <summary>How gently the stick begins to steer; at 1 half the way is half the steering.</summary>
    public float stickPower = 1.6f;

    /// <summary>How early a trigger gives gas: from a standstill, where half a pull has to take a car up a driveway, and on the road.</summary>
    public float startPower = 0.35f, triggerPower = 0.55f;

    /// <summary>The same for the other one, for whoever stands and wants to roll back a little.</summary>
    public float backPower = 0.2f;

    /// <summary>How much earlier it gives gas uphill, so that a hill drives like the plain.</summary>
    public float hillHelp = 12;

    /// <summary>Degrees for each pixel of the mouse, and a second for the stick.</summary>
    public float mouseLook = 0.15f, stickLook = 140;
}
