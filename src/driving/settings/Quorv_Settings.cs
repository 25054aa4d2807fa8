namespace Kestrum;

/// <summary>What all cars share.</summary>
public sealed partial class Quorv_Settings : Asset, IChecked
{
    const string File = "vehicle/settings";

    /// <summary>How the player steers; saved as a number.</summary>
    public enum MobileController { TouchScreen, Gyro, SteeringWheel, Joystick }

    /// <summary>The preset that all cars take on.</summary>
    public int behaviorSelectedIndex;

    /// <summary>Without it each car keeps its own tuning.</summary>
    public bool overrideBehavior = true;
    public BehaviorType[] behaviorTypes = [];

    /// <summary>What makes a model of a car drive, and how heavy it is in kilograms.</summary>
    public Template drive = null!;
    public float carMass = 1080;

    /// <summary>Wheels weigh a fixed share of their car.</summary>
    public bool useFixedWheelColliders = true;

    public SoundID reversingClip = null!, windClip = null!, brakeClip = null!, wheelDeflateClip = null!, wheelInflateClip = null!, wheelFlatClip = null!;
    public SoundID NOSClip = null!, turboClip = null!, gearClips = null!, blowoutClip = null!, exhaustFlameClips = null!, blinkerSoundID = null!, honkSound = null!, glassClip = null!, rattleClip = null!, bumpClip = null!, kerbClip = null!;

    /// <summary>From the lightest to the heaviest; the blow tells which, and how loud.</summary>
    public SoundID[] crashClips = [];

    /// <summary>Each car with strobe lights gets one of them.</summary>
    public SoundID[] strobeSounds = [];

    public static Quorv_Settings Instance => Stage.Current.Content.Asset<Quorv_Settings>(File);

    /// <summary>Null when cars keep their own tuning.</summary>
    public BehaviorType? SelectedBehaviorType =>
        overrideBehavior && behaviorTypes.Length > 0 ? behaviorTypes[Math.Clamp(behaviorSelectedIndex, 0, behaviorTypes.Length - 1)] : null;

    public SoundID? AnyStrobeSound() => strobeSounds.Length == 0 ? null : strobeSounds[Random.Shared.Next(strobeSounds.Length)];

    public void Check(Complaints complaints)
    {
        if (overrideBehavior && (behaviorSelectedIndex < 0 || behaviorSelectedIndex >= behaviorTypes.Length))
            complaints.Add("behaviorSelectedIndex", $"there is no behavior {behaviorSelectedIndex}; there are {behaviorTypes.Length}, counted from 0");
    }
}
