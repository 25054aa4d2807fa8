namespace Kestrum;

/// <summary>One noise of a car. It borrows a source of the sound manager only while it is heard.</summary>
public sealed class CarSound(Component at, SoundID? sound, float maxVolume = 1, Vector3 localPosition = default)
{
    const float Silence = 0.004f;
    const float Doppler = 0.5f;

    SoundSource? source, lastOnce;
    double onceUntil, silentSince;
    bool wasMissed;

    /// <summary>The sound's own volume comes on top: it tells how loud the clip must be played to fit beside the others.</summary>
    public float maxVolume = maxVolume;

    /// <summary>Seconds of silence through which it stays ready, for what comes and goes quickly: each beginning would be heard.</summary>
    public float lingers;

    /// <summary>Another one takes over at once.</summary>
    public SoundID? Sound
    {
        get => sound;
        set
        {
            if (sound != value) LetGo();
            sound = value;
        }
    }

    /// <summary>What was played once is not over yet.</summary>
    public bool IsPlayingOnce => at.Stage.Clock.Seconds < onceUntil;

    /// <summary>Goes on as long as the volume is above 0. Call it in each frame.</summary>
    public void Sustain(float volume, float pitch = 1)
    {
        double now = at.Stage.Clock.Seconds;
        if (!IsHeard(volume))
        {
            if (source.IsAlive() && at.IsRunning && now - silentSince < lingers) source!.Volume = 0;
            else LetGo();
            return;
        }
        silentSince = now;
        if (!source.IsAlive())
        {
            source = Borrow();
            if (source == null) return;
            source.Loops = true;
            Aim(source, volume, pitch);
            source.Play();
            if (sound!.beginsAnywhere) source.Seconds = Random.Shared.NextSingle() * source.Clip!.Seconds;
        }
        else Aim(source!, volume, pitch);
    }

    /// <summary>It drives along: a fast car would leave it behind before it is over.</summary>
    public void Once(float volume = 1)
    {
        if (!IsHeard(volume) || Borrow() is not { } once) return;
        Aim(once, volume, sound!.NextPitch());
        once.Play();
        lastOnce = once;
        float seconds = once.Clip!.Seconds / once.Pitch;
        onceUntil = at.Stage.Clock.Seconds + seconds;
        SoundManager.Inst!.ReturnCar3dSourceWithDelay(once, seconds);
    }

    /// <summary>Now, in the middle of whatever it is.</summary>
    public void Stop()
    {
        LetGo();
        if (IsPlayingOnce && lastOnce.IsAlive()) lastOnce!.Stop();
        onceUntil = 0;
    }

    /// <summary>What lasts ends; what was played once is heard to its end.</summary>
    public void LetGo()
    {
        if (source != null) SoundManager.Inst?.ReturnCar3dSource(source);
        source = null;
    }

    bool IsHeard(float volume) => sound != null && at.IsRunning && sound.volume * maxVolume * volume > Silence;

    void Aim(SoundSource to, float volume, float pitch) => (to.Volume, to.Pitch) = (sound!.volume * maxVolume * volume, pitch);

    SoundSource? Borrow()
    {
        if (SoundManager.Inst?.GetCar3DSource() is not { } free)
        {
            if (!wasMissed) Clog.LogError("SoundManager.Inst is null!");
            wasMissed = true;
            return null;
        }
        free.Transform.SetParentAndCopy(at.Transform);
        free.Transform.LocalPosition = localPosition;
        (free.Clip, free.Near, free.Far, free.FallOff, free.Doppler) = (sound!.NextClip(), sound.near, sound.far, FallOff.Linear, Doppler);
        return free;
    }
}
