namespace Kestrum;

/// <summary>How the player's hands steer at speed. Speeds are in km/h, slides in degrees between the car's nose and its way.</summary>
public sealed class SteeringFeel : Asset
{
    public const string File = "vehicle/steering";

    /// <summary>Slower, the wheels just turn; from the second speed on the hands feel the tires.</summary>
    public Vector2 feels = new(5, 15);

    /// <summary>How far the wheels run along with the front of the car by themselves, and how much of the tires' best angle a whole turn uses.</summary>
    public float follows = 0.9f, uses = 0.9f;

    /// <summary>Who does not steer keeps his wheels straight until the front runs so far aside.</summary>
    public float ignores = 5;

    /// <summary>How far up the car's side may look on a bank that pulls it nowhere, and on one where it slides as it likes.</summary>
    public Vector2 banks = new(0.2f, 0.35f);

    /// <summary>How much harder than its tires alone the car holds a bend: fingers on keys know no half, and see most bends late.</summary>
    public float clings = 0.3f;

    /// <summary>How much of the speed that its tires would lose in a bend the car keeps: whoever only steers is not braking. On the gas it is less, or he would be carried out of the bend.</summary>
    public float keeps = 0.65f, keepsOnGas = 0.2f;

    /// <summary>How fast a car that sways comes to rest, and how fast its tail takes the wished place; both a second.</summary>
    public float calms = 5, swings = 4;

    /// <summary>How far the tail hangs out after the handbrake for who stays on the gas and in the bend, and what loose ground adds.</summary>
    public float drift = 30, looseDrift = 18;

    /// <summary>What a drifting car gets back of the speed that its tires lose, in m/s² for one that slides across.</summary>
    public float carries = 3;

    /// <summary>One drifts faster than this, until the tail is no further out than that.</summary>
    public float driftsFrom = 28, driftEnds = 7;

    /// <summary>From the first slide on a car is left to itself, at the second it is on its own: whoever was hit may spin.</summary>
    public Vector2 lost = new(45, 70);
}
