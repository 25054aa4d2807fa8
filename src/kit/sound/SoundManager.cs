namespace Kestrum;

/// <summary>
/// Plays all sounds of screens and work, lends sources to cars, and keeps what the player has set. Sliders and switches
/// act on the groups of the mixer only, so that music that began in silence is there when it is switched on.
/// </summary>
public sealed partial class SoundManager : Component, ISoundManager
{
    const float MinVolumeDb = -80, MinVolumeForSlider = -25, SilentSlider = 0.05f;

    /// <summary>In decibels. Four engines at full revs would otherwise bury the tune of a race.</summary>
    const float CarsStepBack = 3;

    public SoundGroup groupSounds = SoundGroup.Sounds, groupMusic = SoundGroup.Music;

    /// <summary>Carries the sources.</summary>
    [Authored] Transform _parent = null!;
    [Authored] int _startSourcesCount = 50;

    // One for each thread, as stages are.
    [ThreadStatic] static SoundManager? _inst;

    bool _didInit;
    float _soundVolume = 1, _volumeMusic = 1;
    bool _isOnSound = true, _isOnMusic = true, hearsVoices = true;
    int _suppressedCount;
    float _musicSuppressMult = 1, _soundsSuppressMult = 1;

    /// <summary>Null until the game has set it up.</summary>
    public static SoundManager? Inst => _inst;

    /// <summary>What buttons sound like, unless they know better.</summary>
    [NotAuthored] public AudioClipsDB? Clips { get; set; }

    public float SoundVolume => _soundVolume;
    public float MusicVolume => _volumeMusic;
    public bool IsOn => _isOnSound;
    public float SoundStatusMod => _isOnSound ? 1 : 0;
    public float MusicStatusMod => _isOnMusic ? 1 : 0;
    public bool IsMusicSuppressed => _suppressedCount > 0;
    public bool IsSoundSuppressed { get; private set; }

    public void Init(bool isOn, float volume, bool musicOn, float musicVolume)
    {
        Clog.LogWhite($"[SoundManager]  Sound: {isOn}, {musicOn} | Volume: {volume}, {musicVolume}");
        if (_didInit) return;
        (_inst, _didInit) = (this, true);
        SetVolume(volume);
        SetMusicVolume(musicVolume);
        SetStatusSound(isOn);
        SetStatusMusic(musicOn);
        Object.SetParent(null);
        Stage.Scenes.Keep(Object);
        CreateSources();
        BeginCheck();
        Stage.Interface.Focus.Changed += OnFocus;
        Stage.Interface.Focus.ScreenOpened += OnScreenOpened;
    }

    public void SetVolume(float val)
    {
        _soundVolume = val;
        if (!_isOnSound) return;
        Stage.Mixer[groupSounds].Volume = Level(val, _soundsSuppressMult);
        // Whoever listens to music in a car still wants to hear its engine.
        Stage.Mixer[SoundGroup.Car].Volume = Level(val, 1) - CarsStepBack;
        Stage.Mixer[SoundGroup.Voices].Volume = hearsVoices ? Level(val, _soundsSuppressMult) : MinVolumeDb;
    }

    /// <summary>Some rather read in silence.</summary>
    public void SetVoices(bool on)
    {
        hearsVoices = on;
        SetVolume(_soundVolume);
    }

    public void SetMusicVolume(float val)
    {
        _volumeMusic = val;
        if (!_isOnMusic) return;
        Stage.Mixer[groupMusic].Volume = Level(val, _musicSuppressMult);
        Stage.Mixer[SoundGroup.CarMusic].Volume = Level(val, 1); // it is what holds the other down
    }

    public void SetStatusSound(bool status)
    {
        _isOnSound = status;
        if (status) SetVolume(_soundVolume);
        else Stage.Mixer[groupSounds].Volume = Stage.Mixer[SoundGroup.Car].Volume = Stage.Mixer[SoundGroup.Voices].Volume = MinVolumeDb;
    }

    public void SetStatusMusic(bool status)
    {
        _isOnMusic = status;
        if (status) SetMusicVolume(_volumeMusic);
        else Stage.Mixer[groupMusic].Volume = Stage.Mixer[SoundGroup.CarMusic].Volume = MinVolumeDb;
    }

    /// <summary>Several may hold the music down at once; it comes back when the last one lets go.</summary>
    public void SuppressMusic(bool suppress)
    {
        bool wasSuppressed = IsMusicSuppressed;
        _suppressedCount = Math.Max(_suppressedCount + (suppress ? 1 : -1), 0);
        if (wasSuppressed == IsMusicSuppressed) return;
        _musicSuppressMult = IsMusicSuppressed ? 0 : 1;
        SetMusicVolume(_volumeMusic);
    }

    public void SuppressSound(bool suppress)
    {
        IsSoundSuppressed = suppress;
        _soundsSuppressMult = suppress ? 0 : 1;
        SetVolume(_soundVolume);
    }

    protected override void OnDestroyed()
    {
        if (_inst == this) _inst = null;
        Stage.Interface.Focus.Changed -= OnFocus;
        Stage.Interface.Focus.ScreenOpened -= OnScreenOpened;
    }

    static float Level(float slider, float suppress) =>
        slider <= SilentSlider ? MinVolumeDb : MinVolumeForSlider - MinVolumeForSlider * Math.Clamp(slider * suppress, 0, 1);
}
