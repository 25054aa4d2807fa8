namespace Kestrum;

/// <summary>A sound on its way. Keep it only while it plays: afterwards its source serves somebody else.</summary>
public sealed class PlayingSound(SoundSource source, float basicVol, float basicPitch)
{
    public readonly SoundSource source = source;
    public float basicVol = basicVol;
    public float basicPitch = basicPitch;

    public void Stop() => source.Stop();
}
