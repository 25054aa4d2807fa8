namespace Kestrum;

/// <summary>What all cars have in common when they drive, and what kits add; see content/cars/stats.jsonc.</summary>
public sealed class CarStatsDB : Asset, IChecked
{
    public const string File = "cars/stats";

    /// <summary>Of the front wheels, in degrees.</summary>
    public float maxSteeringAngle = 38;

    /// <summary>Of the aids that keep a car on its way: for the worst control and for the best.</summary>
    public Vector2 helperStrength;

    /// <summary>Seconds for a shift: for the best acceleration and for the worst.</summary>
    public Vector2 gearChangeTime = new(0.01f, 0.24f);

    /// <summary>By level of the bottle.</summary>
    public List<float> nosMultiplier = [], nosDurations = [];

    [Authored("packs")] public Dictionary<string, ModifiersPack> modPacks = [];

    public void Check(Complaints complaints)
    {
        if (nosMultiplier.Count != nosDurations.Count) complaints.Add("nosDurations", "each level of nitro has a multiplier and a duration");
    }
}

/// <summary>A car's stats, and what they mean on the road. Pairs are for the car as it was made and for the best one can make of it.</summary>
[Authored]
public sealed class CarStatsConfig
{
    public float speed, acceleration, control;

    /// <summary>The full length of the bars. The same for all cars, so that they compare.</summary>
    public float speedMax = 2, accelerationMax = 14, controlMax = 1.4f;

    /// <summary>What air and wheels take of its speed in a second, as a share.</summary>
    public float drag = 0.0145f;

    /// <summary>Without one it sounds like any old car.</summary>
    public EngineLoops? engineSound;

    /// <summary>Its exhaust spits flames when the foot leaves the gas.</summary>
    public bool exhaustPops;

    /// <summary>How high the engine turns: 0.8 is a lazy one. What it does on the road stays the same; it is geared for it.</summary>
    public float revs = 1;

    // Speed: turns a minute and newton meters.
    public Vector2 engineRpm = new(6300, 7600), torqueRpm = new(3600, 4600), torque;

    // Acceleration.
    public Vector2 finalDrive = new(4.1f, 4.6f), shiftUpRpm = new(5600, 7000), shiftDownRpm = new(2400, 3200);
    public float[] minGearRatios = [3.6f, 2.05f, 1.36f, 1, 0.82f], maxGearRatios = [3.8f, 2.3f, 1.6f, 1.2f, 0.95f];
    public bool turboCharged;
    public Vector2 turboPressure = new(6, 14), turboCoefficient = new(1.08f, 1.2f);

    // Control: newton meters, newtons for each km/h, and how good the tires are.
    public Vector2 tyreGrip = new(0.97f, 1.17f), brakeTorque = new(2000, 3600), downforce = new(6, 30);
}

/// <summary>What a kit does to the stats of a car.</summary>
[Authored]
public sealed class ModifiersPack
{
    [MainField] public List<SimpleModifier> modifiers = [];
}

/// <summary>What a kit adds to one figure of the car.</summary>
[Authored]
public sealed class SimpleModifier
{
    [KeyField, Authored("stat")] public EStatType statType;

    /// <summary>Of the longest bar.</summary>
    [MainField, Authored("percent")] public float modValue;
}
