namespace Kestrum;

public sealed partial class GameWorld
{
    public AudioClipsDB audioClipsDb = null!;
    public SoundManager? sounds;
    public KestrumMusicPlayer? music;

    /// <summary>Of the workshop's work.</summary>
    public AssemblingSoundsPlayer? asmSounds;
}
