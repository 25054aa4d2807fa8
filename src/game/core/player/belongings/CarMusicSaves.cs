using System.ComponentModel;
using Newtonsoft.Json;

namespace Kestrum;

/// <summary>What the player's car radio remembers, for all cars alike.</summary>
[SavedAs("Kestrum.Gameplay.Car.Music.CarMusicSaves")]
public sealed class CarMusicSaves
{
    /// <summary>By the uid of the track.</summary>
    public readonly Dictionary<string, MusicRecordSave> saves = new(4);

    /// <summary>The player's own files.</summary>
    public readonly List<string> localLoadedPaths = new(4);
    public string? chosenUid;
    public bool loop, random, minimized;

    /// <summary>Loud music shakes no parts off.</summary>
    public bool damageDisabled;

    [JsonIgnore] public bool IsPlaying, IsPaused;
    [JsonIgnore] public float MaxVolumePower = 1, MaxGainPower = 1, CurrentTotalPowerVolume;

    /// <summary>Where the player has turned the knobs to, whatever the parts of a car allow.</summary>
    [DefaultValue(1f), JsonProperty(DefaultValueHandling = DefaultValueHandling.Ignore)] public float Volume = 1;
    [DefaultValue(0.5f), JsonProperty(DefaultValueHandling = DefaultValueHandling.Ignore)] public float Gain = 0.5f;

    public MusicRecordSave GetOrMake(string uid)
    {
        if (saves.TryGetValue(uid, out MusicRecordSave? save)) return save;
        return saves[uid] = new MusicRecordSave { id = uid };
    }
}

/// <summary>One tune, and whether he may play it.</summary>
public sealed class MusicRecordSave
{
    public string? id;
    public int playedTimes;

    /// <summary>The player owns the record, or it plays from the start.</summary>
    public bool found;
}
