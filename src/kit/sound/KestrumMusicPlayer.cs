namespace Kestrum;

public enum EMusicType { Menu = 0, Racing = 1, Assembling = 2 }

/// <summary>The music in the background: a tune that fits what the player does.</summary>
public sealed class KestrumMusicPlayer : Component
{
    public AudioClipsDB? clipsDB;

    EMusicType _musicType;

    [NotAuthored] public ISoundManager? sounds { get; set; }

    /// <summary>The same again lets the tune play on.</summary>
    [NotAuthored] public EMusicType musicType
    {
        get => _musicType;
        set
        {
            if (value != _musicType) SetTypeForced(value);
        }
    }

    public void SetTypeForced(EMusicType type)
    {
        _musicType = type;
        List<SoundID>? tunes = type switch { EMusicType.Racing => clipsDB?.raceMusic, EMusicType.Assembling => clipsDB?.assemblingMusic, _ => clipsDB?.defaultMusic };
        if (tunes is { Count: > 0 }) sounds?.PlayMusic(tunes[Random.Shared.Next(tunes.Count)], loop: true, transitionDuration: -1);
    }
}
