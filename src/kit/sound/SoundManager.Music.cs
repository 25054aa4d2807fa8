/*
 * Plays music through one source that is never handed back to a pool, so a new piece replaces the
 * one before. CreateSources must have run first. StartMusic swaps the clip, either directly or in
 * the silent middle of a fade.
 */
namespace Kestrum;

public sealed partial class SoundManager
{
    PlayingSound _playingMusic = null!;
    Routine? _musicTransition;

    /// <summary>At once, or over so many seconds when something plays already.</summary>
    public PlayingSound PlayMusic(SoundID sound, bool loop, float transitionDuration)
    {
        _playingMusic.basicVol = sound.volume;
        // An older fade would go on writing the volume of the same source.
        _musicTransition?.Stop();
        if (transitionDuration > 0 && _playingMusic.source.Clip != null) _musicTransition = StartRoutine(MusicClipTransitioning(sound, loop, transitionDuration));
        else StartMusic(sound, loop, sound.volume);
        return _playingMusic;
    }

    void StartMusic(SoundID sound, bool loop, float volume)
    {
        SoundSource source = _playingMusic.source;
        (source.Clip, source.Loops, source.Volume) = (sound.NextClip(), loop, volume);
        source.Play();
    }

    IEnumerator<Wait> MusicClipTransitioning(SoundID sound, bool loop, float time)
    {
        SoundSource source = _playingMusic.source;
        // Fades from the volume heard now, even halfway through another fade. With a time of 2,
        // one second down and one second up.
        float half = time / 2, start = source.Volume;
        for (float elapsed = 0; elapsed <= half; elapsed += Stage.Clock.FrameSeconds)
        {
            source.Volume = start * (1 - elapsed / half);
            yield return Wait.Frame;
        }
        StartMusic(sound, loop, 0);
        for (float elapsed = 0; elapsed <= half; elapsed += Stage.Clock.FrameSeconds)
        {
            source.Volume = sound.volume * elapsed / half;
            yield return Wait.Frame;
        }
        source.Volume = sound.volume;
    }
}
