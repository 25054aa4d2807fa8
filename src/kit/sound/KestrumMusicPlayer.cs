namespace Kestrum;

public enum EMusicType { Menu = 0, Racing = 1, Assembling = 2 }

/// <summary>
/// The music in the background: tunes that fit what the player does, with rests between them. In each of them some hands
/// come and go: at work the melody, which returns when something is done; on the road those who join for the finish.
/// </summary>
public sealed class KestrumMusicPlayer : Component, IEveryFrame
{
    const float Fade = 1.5f;
    const float ShortestRest = 20, LongestRest = 60; // seconds in which one hears the birds
    const float RestInRace = 2;
    const float GuestsStay = 50, GuestsFade = 3;

    public AudioClipsDB? clipsDB;

    EMusicType _musicType;
    SoundID? tune;
    SoundSource? player;
    float rest, guestsStay;
    bool isOccasion;

    [NotAuthored] public ISoundManager? sounds { get; set; }

    /// <summary>The end of a race is near.</summary>
    [NotAuthored] public bool isFinale { get; set; }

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

    /// <summary>Something is done: the melody is back for a while.</summary>
    public void Cheer() => guestsStay = GuestsStay;

    /// <summary>Once, to its end, whatever the player does meanwhile.</summary>
    public void PlayFor(SoundID occasion)
    {
        if (sounds == null) return;
        (tune, isOccasion, rest) = (occasion, true, ShortestRest);
        player = sounds.PlayMusic(occasion, loop: false, player is { IsPlaying: true } ? Fade : -1).source;
    }

    public void EveryFrame(float seconds)
    {
        if (player == null) return;
        guestsStay -= seconds;
        player.Guests = Math.Clamp(player.Guests + (HasGuests ? seconds : -seconds) / GuestsFade, 0, 1);
        if (player.IsPlaying) return;
        rest -= seconds;
        if (rest <= 0) PlayNext();
    }

    bool HasGuests => isOccasion || _musicType switch { EMusicType.Racing => isFinale, EMusicType.Assembling => guestsStay > 0, _ => true };

    void PlayNext()
    {
        isOccasion = false;
        Cheer();
        List<SoundID> others = [.. Tunes.Where(one => one != tune)];
        if (others.Count == 0) others = Tunes;
        if (others.Count == 0 || sounds == null) return;
        tune = others[Random.Shared.Next(others.Count)];
        player = sounds.PlayMusic(tune, loop: false, player is { IsPlaying: true } ? Fade : -1).source;
        rest = _musicType == EMusicType.Racing ? RestInRace : ShortestRest + Random.Shared.NextSingle() * (LongestRest - ShortestRest);
    }
}
