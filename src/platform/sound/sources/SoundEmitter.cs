using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Something in the world that can be heard.</summary>
public abstract class SoundEmitter : Component
{
    const float SpeedOfSound = 343;

    // Whatever is faster was put somewhere else.
    const float FastestMove = 120;

    // Both ears hear everything, the one that is turned away less.
    const float EarShadow = 0.75f;

    Vector3 lastPlace;
    float shift = 1;

    [Limits(0, 50)] public float Volume = 1;
    public SoundGroup Group;

    /// <summary>1 sounds from where the object is, 0 is the same everywhere.</summary>
    public float InWorld = 1;

    /// <summary>In metres: within the first it is as loud as it gets, beyond the other silent.</summary>
    [Limits(0, 10000)] public float Near = 1;
    [Limits(0, 10000)] public float Far = 30;
    public FallOff FallOff;

    /// <summary>How much its pitch changes while it comes and goes; 1 as in nature.</summary>
    public float Doppler;

    internal static Vector3 VelocityOf(Vector3 move, float seconds)
    {
        Vector3 velocity = seconds > 0 ? move / seconds : Vector3.Zero;
        return velocity.LengthSquared() > FastestMove * FastestMove ? Vector3.Zero : velocity;
    }

    /// <summary>However many louder ones there are, it is never left out.</summary>
    [NotAuthored] public bool StaysHeard { get; set; }

    /// <summary>Once a frame: tells its voice how loud it is in each ear.</summary>
    internal abstract void Aim();

    protected override void OnEnabled()
    {
        lastPlace = Transform.Position;
        Stage.Mixer.Add(this);
    }

    protected override void OnDisabled() => Stage.Mixer.Remove(this);

    /// <summary>What its pitch must be multiplied with.</summary>
    private protected float AimSpace(Voice voice)
    {
        (voice.Group, voice.StaysHeard) = (Group, StaysHeard);
        voice.NarrowAim = InWorld;
        // While a place still opens, nobody stands in it yet.
        if (InWorld <= 0 || Stage.Mixer.Ears is not { } ears)
        {
            voice.LeftAim = voice.RightAim = Volume * (1 - InWorld);
            return 1;
        }

        Vector3 place = Transform.Position, way = place - ears.Position;
        float distance = way.Length(), side = distance > 0.01f ? Vector3.Dot(way, ears.Right) / distance : 0;
        // Right beside the head nothing jumps from one ear to the other.
        side *= EarShadow * InWorld * Math.Clamp(distance / 0.5f, 0, 1);
        float volume = Volume * (1 - InWorld + InWorld * Share(distance));
        (voice.LeftAim, voice.RightAim) = (volume * MathF.Sqrt(1 - side), volume * MathF.Sqrt(1 + side));
        return Doppler > 0 ? Shift(place, way / MathF.Max(distance, 0.01f)) : 1;
    }

    float Share(float distance)
    {
        if (distance <= Near) return 1;
        if (distance >= Far) return 0;
        float way = (distance - Near) / (Far - Near);
        // Nature never gets silent; the last fifth of the way helps it.
        return FallOff == FallOff.Linear ? 1 - way : Near / distance * Math.Clamp((1 - way) * 5, 0, 1);
    }

    float Shift(Vector3 place, Vector3 way)
    {
        float seconds = Stage.Clock.RealFrameSeconds;
        Vector3 velocity = VelocityOf(place - lastPlace, seconds);
        lastPlace = place;
        float leaving = Vector3.Dot(velocity - Stage.Mixer.EarVelocity, way) * Doppler;
        shift = Smooth.Ease(shift, Math.Clamp(SpeedOfSound / (SpeedOfSound + leaving), 0.6f, 1.7f), 12, seconds);
        return shift;
    }
}
