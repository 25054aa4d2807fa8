/*
 * Connects the sound and music players with the world and the player's settings, and picks the
 * kind of music by game mode. InitSoundAndMusic runs among the secondary services, once tables and
 * saves are there; ChooseMusic runs at each scene that is not additive, before its entry point
 * takes over.
 */
namespace Kestrum;

public sealed partial class GlobalGameInit
{
    public SoundManager? sounds;
    public KestrumMusicPlayer? music;
    public AssemblingSoundsPlayer? asmSounds;

    /// <summary>The menu's tune begins while the game still starts.</summary>
    public bool doStartMusic;

    void InitSoundAndMusic(GlobalPlayerData player)
    {
        (world.sounds, world.music, world.asmSounds) = (sounds, music, asmSounds);
        sounds?.Clips = world.audioClipsDb;
        sounds?.Init(player.soundOn, player.soundVolume, player.musicOn, player.musicVolume);
        sounds?.SetVoices(player.voicesOn);
        // Nobody waits for it: they are wanted at the radio of a car.
        Stage.Tasks.Forget(new LocalAudioLoader(world).LoadKnown(CancellationToken.None));
        // Without a music player the sounds are still set up, but nothing here listens to the
        // happenings.
        if (music == null) return;
        (music.sounds, music.clipsDB) = (sounds, world.audioClipsDb);
        world.happenings.Heard += one =>
        {
            if (one.What is What.PartFinished or What.WheelFinished or What.DoorFinished or What.CarFinished or What.LiquidPoured or What.CarPainted or What.QuestDone) music.Cheer();
        };
        if (doStartMusic) music.SetTypeForced(EMusicType.Menu);
    }

    void ChooseMusic()
    {
        if (music == null) return;
        // A mode not named here, such as Settings, leaves the type as it was.
        music.musicType = WorldState.GameMode switch
        {
            EGameMode.Menu => EMusicType.Menu,
            EGameMode.Assembling or EGameMode.RepairOrder => EMusicType.Assembling,
            EGameMode.Racing or EGameMode.FreeDrive => EMusicType.Racing,
            _ => music.musicType,
        };
    }
}
