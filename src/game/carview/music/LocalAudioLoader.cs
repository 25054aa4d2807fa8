namespace Kestrum;

/// <summary>Brings files of the player's own into the radio. They are looked at beside the game, and decoded when they play.</summary>
public sealed class LocalAudioLoader(GameWorld world)
{
    /// <summary>Null when it makes no sound; nothing has changed then.</summary>
    public async Task<CarMusicConfig?> Add(string path) => (await AddAll([path])).Count == 0 ? world.musicDb.userConfigs.Find(tune => tune.path == path) : null;

    /// <summary>Returns those that make no sound.</summary>
    public async Task<HashSet<string>> AddAll(IReadOnlyCollection<string> files)
    {
        HashSet<string> silent = await Open(files), added = [.. files.Where(file => !silent.Contains(file))];
        List<string> paths = world.Data.gpd.musicSaves.localLoadedPaths;
        paths.RemoveAll(added.Contains);
        paths.AddRange(added);
        // Those he had already come up to the top of the list with the new ones.
        List<CarMusicConfig> tunes = world.musicDb.userConfigs;
        CarMusicConfig[] latest = [.. files.Join(tunes, static file => file, static tune => tune.path, static (_, tune) => tune)];
        tunes.RemoveAll(tune => added.Contains(tune.path!));
        tunes.AddRange(latest);
        foreach (string path in added) world.happenings.Tell(What.TuneAdded, Path.GetFileNameWithoutExtension(path));
        return silent;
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
        HashSet<string> silent = await Open([.. paths]);
        if (token.IsCancellationRequested) return;
        foreach (string path in silent)
        {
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

    /// <summary>All at once: some bring thousands, and would wait a frame for each. Returns those that make no sound.</summary>
    async Task<HashSet<string>> Open(IReadOnlyCollection<string> files)
    {
        const int AtOnce = 4;
        CarMusicDB db = world.musicDb;
        HashSet<string?> known = [.. db.userConfigs.Select(static tune => tune.path)];
        string[] wanted = [.. files.Where(file => !known.Contains(file))];
        SoundClip?[] clips = await Task.Run(() => wanted.AsParallel().AsOrdered().WithDegreeOfParallelism(AtOnce).Select(SoundClip.OpenTune).ToArray());
        // Somebody may have brought the same ones meanwhile.
        known = [.. db.userConfigs.Select(static tune => tune.path)];
        HashSet<string> silent = [];
        for (int i = 0; i < wanted.Length; i++)
        {
            if (clips[i] is not { } clip) silent.Add(wanted[i]);
            else if (known.Add(wanted[i])) db.userConfigs.Add(db.localLoadedConfig.For(clip, Path.GetFileNameWithoutExtension(wanted[i]), wanted[i]));
        }
        return silent;
    }
}
