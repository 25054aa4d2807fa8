namespace Kestrum.Platform;

/// <summary>A running engine. Whoever drives it sets speed and throttle in each frame.</summary>
public sealed class EngineSound : SoundEmitter
{
    const float LeastLoad = 0.7f;
    const float Rolls = 0.1f; // of its greatest speed

    EngineVoice? voice;
    bool isPrepared;

    /// <summary>Another one takes over as soon as somebody lets it run.</summary>
    [MainField]
    public EngineLoops Engine
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            isPrepared = false;
            LetGo();
        }
    } = null!;

    /// <summary>Whether whoever drives it has to tell when it goes backwards.</summary>
    public bool HasReverseGear = true;

    /// <summary>In turns a minute; at the highest it is held back.</summary>
    [NotAuthored] public float Rpm { get; set; }
    [NotAuthored] public float MaxRpm { get; set; } = float.MaxValue;

    /// <summary>How fast it moves its car, and could at most. One that moves nothing has little to push against.</summary>
    [NotAuthored] public float Speed { get; set; }
    [NotAuthored] public float MaxSpeed { get; set; }

    /// <summary>0 to 1.</summary>
    [NotAuthored] public float Throttle { get; set; }
    [NotAuthored] public bool IsShifting { get; set; }
    [NotAuthored] public bool IsReversing { get; set; }
    [NotAuthored] public bool IsInLastGear { get; set; }

    /// <summary>How much of it is heard from within the car, 0 to 1.</summary>
    [NotAuthored] public float Inside { get; set; }

    public bool Runs => voice is { Runs: true };

    /// <summary>Turns the starter; about a second later the engine idles.</summary>
    public void Start() => Run(true, isHeard: true);

    public void Stop() => Run(false, isHeard: true);

    /// <summary>It has been running before anybody listened, or it has caught and the starter lets go.</summary>
    public void RunAtOnce() => Run(true, isHeard: false);

    internal override void Aim()
    {
        // Somebody may turn the key at any moment.
        if (!isPrepared && Stage.Mixer.HasSpeaker)
        {
            isPrepared = true;
            Engine.Prepare();
        }
        if (voice == null) return;
        voice.PitchAim = AimSpace(voice);
        (voice.SpeedAim, voice.ThrottleAim, voice.InsideAim) = (MathF.Max(Rpm, Engine.Idle), Load(), Math.Clamp(Inside, 0, 1));
        // The limiter calls for the next gear; where there is none, its hammering would only tire the ear.
        voice.IsLimited = Rpm >= MaxRpm && !IsInLastGear && !IsReversing;
    }

    protected override void OnDisabled()
    {
        LetGo();
        base.OnDisabled();
    }

    float Load()
    {
        if (IsShifting) return 0;
        float pulls = MaxSpeed > 0 ? Math.Clamp(MathF.Abs(Speed) / (MaxSpeed * Rolls), 0, 1) : 1;
        return Math.Clamp(Throttle, 0, 1) * (LeastLoad + (1 - LeastLoad) * pulls);
    }

    void LetGo()
    {
        if (voice != null) voice.IsEnding = true;
        voice = null;
    }

    void Run(bool runs, bool isHeard)
    {
        if (!IsRunning || runs == Runs && (isHeard || voice is not { IsStarting: true })) return;
        if (voice == null)
        {
            voice = new EngineVoice(Engine);
            Aim();
            Stage.Mixer.Start(voice);
        }
        Stage.Mixer.Run(voice, runs, isHeard);
    }
}
