namespace Kestrum;

/// <summary>One noise of a car. It borrows a source of the sound manager only while it is heard.</summary>
public sealed class CarSound(Component at, SoundID? sound, float maxVolume = 1)
{
    const float Silence = 0.01f;
    const float Doppler = 0.5f;

    SoundSource? source;

    public SoundID? Sound => sound;

    /// <summary>Goes on as long as the volume is above 0. Call it in each frame.</summary>
    public void Sustain(float volume, float pitch = 1)
    {
        volume *= maxVolume;
        if (volume <= Silence || !at.IsRunning)
        {
            if (source != null) SoundManager.Inst?.ReturnCar3dSource(source);
            source = null;
            return;
        }
        if (!source.IsAlive())
        {
            source = Borrow();
            if (source == null) return;
            source.Loops = true;
            source.Play();
        }
        (source.Volume, source.Pitch) = (sound!.volume * volume, pitch);
    }

    /// <summary>It drives along: a fast car would leave it behind before it is over.</summary>
    public void Once(float volume = 1)
    {
        volume *= maxVolume;
        if (volume <= Silence || SoundManager.Inst?.PlayAt(sound, at.Transform.Position, volume) is not { source: var playing }) return;
        playing.Transform.SetParentAndCopy(at.Transform);
        (playing.Group, playing.Doppler) = (SoundGroup.Car, Doppler);
    }

    SoundSource? Borrow()
    {
        if (sound == null || SoundManager.Inst?.GetCar3DSource() is not { } free) return null;
        free.Transform.SetParentAndCopy(at.Transform);
        (free.Clip, free.Near, free.Far, free.Doppler) = (sound.NextClip(), sound.near, sound.far, Doppler);
        return free;
    }
}
