namespace Kestrum;

/// <summary>Small wheels that are heard while somebody pushes what stands on them.</summary>
[Needs<SoundSource>]
public sealed class Castors : Component, IEveryFrame
{
    const float FullSpeed = 1.6f, LongestStep = 0.5f, SecondsToFade = 0.12f, Unheard = 0.005f; // metres a second, metres

    /// <summary>At full speed.</summary>
    public float volume = 0.3f;

    SoundSource sound = null!;
    Vector3 last;

    protected override void OnCreated() => (sound, last) = (Object.Get<SoundSource>()!, Transform.Position);

    public void EveryFrame(float seconds)
    {
        if (seconds <= 0) return;
        float way = (Transform.Position - last).XZDistance();
        last = Transform.Position;
        // Who is carried far at once does not roll there.
        float aim = way > LongestStep ? 0 : volume * MathF.Min(way / seconds / FullSpeed, 1);
        sound.Volume += (aim - sound.Volume) * MathF.Min(seconds / SecondsToFade, 1);
        bool isHeard = sound.Volume > Unheard;
        if (isHeard == sound.IsPlaying) return;
        if (isHeard) sound.Play();
        else sound.Stop();
    }
}
