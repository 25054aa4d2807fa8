namespace Kestrum;

/// <summary>What the settings and the music player need of it.</summary>
public interface ISoundManager
{
    void SetVolume(float val);
    void SetMusicVolume(float val);
    void SetStatusSound(bool status);
    void SetStatusMusic(bool status);
    PlayingSound PlayMusic(SoundID sound, bool loop, float transitionDuration);
}
