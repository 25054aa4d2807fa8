namespace Kestrum;

/// <summary>Brings files of the player's own into the radio. They are looked at beside the game, and decoded when they play.</summary>
public sealed class LocalAudioLoader(GameWorld world)
{
    /// <summary>Null when it makes no sound; nothing has changed then.</summary>
    public async Task<CarMusicConfig?> Add(string path)
    {
        if (await Open(path) is not { } tune) return null;
        List<string> paths = world.Data.gpd.musicSaves.localLoadedPaths;
        paths.Remove(path);
        paths.Add(path);
        world.happenings.Tell(What.TuneAdded, Path.GetFileNameWithoutExtension(path));
        return tune;
    }

    /// <summary>Out of the radio; the file stays.</summary>
    public void Remove(string path)
    {
        world.Data.gpd.musicSaves.localLoadedPaths.Remove(path);
        world.musicDb.userConfigs.RemoveAll(tune => tune.path == path);
    }

    /// <summary>What he had the last time. A file that is gone from its folder or broken is named and forgotten; where the folder is away too, its drive may be back tomorrow.</summary>
    public async Task LoadKnown(CancellationToken token)
    {
        List<string> paths = world.Data.gpd.musicSaves.localLoadedPaths;
        foreach (string path in paths.ToArray())
        {
            bool isThere = await Open(path) != null;
            if (token.IsCancellationRequested) return;
            if (isThere) continue;
            Clog.LogError($"Failed to load clip from '{path}'");
            if (HasFiles(Path.GetDirectoryName(path))) paths.Remove(path);
        }
    }

    /// <summary>Where a drive is missing, some machines leave an empty folder.</summary>
    static bool HasFiles(string? folder)
    {
        try
        {
            return Directory.Exists(folder) && Directory.EnumerateFileSystemEntries(folder).Any();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    async Task<CarMusicConfig?> Open(string path)
    {
        CarMusicDB db = world.musicDb;
        string title = Path.GetFileNameWithoutExtension(path);
        if (db.userConfigs.Find(tune => tune.path == path) is { } known) return known;
        if (await Task.Run(() => SoundClip.OpenTune(path)) is not { } clip) return null;
        CarMusicConfig made = db.localLoadedConfig.For(clip, title, path);
        db.userConfigs.Add(made);
        return made;
    }
}
