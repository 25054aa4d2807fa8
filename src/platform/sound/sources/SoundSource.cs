namespace Kestrum.Platform;

/// <summary>Plays a clip, one at a time.</summary>
public sealed class SoundSource : SoundEmitter
{
    ClipVoice? voice;

    [MainField] public SoundClip? Clip;
    [Limits(0.01f, 10)] public float Pitch = 1;
    public bool Loops;

    /// <summary>How much is heard of those who come and go: what lies beside a tune as <c>NAME.guests.ogg</c>.</summary>
    [NotAuthored] public float Guests = 1;

    /// <summary>Begins whenever it is switched on.</summary>
    public bool PlaysAtOnce;

    public bool IsPlaying => Current is { IsPaused: false };
    public bool IsPaused => Current is { IsPaused: true };

    /// <summary>How far the clip has got; set it to go elsewhere in it.</summary>
    [NotAuthored]
    public float Seconds
    {
        get => (float)(Current?.Seconds ?? 0);
        set
        {
            if (Current is { } current) Stage.Mixer.Seek(current, value);
        }
    }

    /// <summary>From the beginning, whatever it did before.</summary>
    public void Play()
    {
        Stop();
        if (Clip != null && IsRunning) voice = Stage.Mixer.Start(this, Clip);
    }

    public void Stop()
    {
        if (Current is { } current) current.IsEnding = true;
        voice = null;
    }

    public void Pause()
    {
        if (Current is { } current) current.IsPaused = true;
    }

    public void Resume()
    {
        if (Current is { } current) current.IsPaused = false;
    }

    /// <summary>How strong each band of tones is at this moment, the lowest first, as many as there is room for. Its own volume counts, that of its group does not.</summary>
    public void ReadSpectrum(Span<float> bands)
    {
        if (Current is { IsPaused: false } current) Stage.Mixer.Spectrum.Read(current.Clip, current.Seconds, Volume, bands);
        else bands.Clear();
    }

    internal void Aim(ClipVoice voice)
    {
        voice.Loops = Loops;
        voice.GuestsAim = Guests;
        voice.PitchAim = MathF.Max(AimSpace(voice) * Pitch, 0);
    }

    internal override void Aim()
    {
        if (Current is { } current) Aim(current);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysAtOnce) Play();
    }

    protected override void OnDisabled()
    {
        Stop();
        base.OnDisabled();
    }

    // A finished voice may already play for somebody else.
    ClipVoice? Current => voice is { IsOver: false } && voice.Owner == this ? voice : null;
}
