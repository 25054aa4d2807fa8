namespace Kestrum;

public enum EMusicType { Menu = 0, Racing = 1, Assembling = 2 }

/// <summary>The music in the background: tunes that fit what the player does, with rests between them.</summary>
public sealed class KestrumMusicPlayer : Component, IEveryFrame
{
    const float Fade = 1.5f;
    const float ShortestRest = 20, LongestRest = 60; // seconds in which one hears the birds
    const float RestInRace = 2;

    public AudioClipsDB? clipsDB;

    EMusicType _musicType;
    SoundID? tune;
    SoundSource? player;
    float rest;
    bool isOccasion;

    [NotAuthored] public ISoundManager? sounds { get; set; }

    /// <summary>A tune that fits both kinds plays on.</summary>
    [NotAuthored]
    public EMusicType musicType
    {
        get => _musicType;
        set
        {
            if (value == _musicType) return;
            _musicType = value;
            if (!isOccasion && (tune == null || !Tunes.Contains(tune))) PlayNext();
        }
    }

    List<SoundID> Tunes => _musicType switch { EMusicType.Racing => clipsDB?.raceMusic, EMusicType.Assembling => clipsDB?.assemblingMusic, _ => clipsDB?.defaultMusic } ?? [];

    public void SetTypeForced(EMusicType type)
    {
        _musicType = type;
        PlayNext();
    }

    /// <summary>Once, to its end, whatever the player does meanwhile.</summary>
    public void PlayFor(SoundID occasion)
    {
        if (sounds == null) return;
        (tune, isOccasion, rest) = (occasion, true, ShortestRest);
        player = sounds.PlayMusic(occasion, loop: false, player is { IsPlaying: true } ? Fade : -1).source;
    }

    public void EveryFrame(float seconds)
    {
        if (player == null || player.IsPlaying) return;
        rest -= seconds;
        if (rest <= 0) PlayNext();
    }

    void PlayNext()
    {
        isOccasion = false;
        List<SoundID> others = [.. Tunes.Where(one => one != tune)];
        if (others.Count == 0) others = Tunes;
        if (others.Count == 0 || sounds == null) return;
        tune = others[Random.Shared.Next(others.Count)];
        player = sounds.PlayMusic(tune, loop: false, player is { IsPlaying: true } ? Fade : -1).source;
        rest = _musicType == EMusicType.Racing ? RestInRace : ShortestRest + Random.Shared.NextSingle() * (LongestRest - ShortestRest);
    }
}
