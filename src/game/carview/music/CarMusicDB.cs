namespace Kestrum;

/// <summary>The tunes of the town, and those that the player brought along.</summary>
public sealed class CarMusicDB : Asset
{
    public List<CarMusicConfig> configs = [];

    /// <summary>What the player's own tunes do to a car.</summary>
    public CarMusicConfig localLoadedConfig = new();

    /// <summary>In the order in which the shop shows them.</summary>
    [Authored] List<MusicPartConfig> parts = [];

    [NotAuthored] public List<CarMusicConfig> userConfigs { get; } = [];

    /// <summary>Null for parts that come in one kind only.</summary>
    public MusicPartConfig? GetPart(string uid) => parts.Find(part => part.uid == uid);

    public CarMusicConfig? Find(string? uid) => configs.Find(tune => tune.uid == uid) ?? userConfigs.Find(tune => tune.uid == uid);

    /// <summary>The player may hear it: it plays from the start, is his own, or he found the record.</summary>
    public static bool IsUnlocked(CarMusicConfig tune, CarMusicSaves saves) =>
        tune.custom || tune.availableOnStart || saves.saves.TryGetValue(tune.uid, out MusicRecordSave? save) && save.found;

    /// <summary>What comes next, or before; without an order any other one.</summary>
    public CarMusicConfig? Beside(CarMusicConfig? tune, int step, CarMusicSaves saves)
    {
        List<CarMusicConfig> heard = [.. configs.Concat(userConfigs).Where(one => one.clip != null && IsUnlocked(one, saves))];
        if (heard.Count == 0) return null;
        int now = tune == null ? -1 : heard.IndexOf(tune);
        if (now < 0) return heard[0];
        if (heard.Count > 1 && saves.random) step = Random.Shared.Next(1, heard.Count);
        return heard[(now + step + heard.Count) % heard.Count];
    }
}
