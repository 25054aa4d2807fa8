namespace Kestrum.Platform;

/// <summary>What lies beside many files and is read once, as long as one of them needs it.</summary>
sealed class SharedFiles<T>(Func<string, T> read) where T : class
{
    readonly Dictionary<string, (DateTime Saved, WeakReference<T> Content)> known = [];

    /// <summary>May run on any thread.</summary>
    public T Of(string file)
    {
        lock (known)
        {
            DateTime saved = File.GetLastWriteTimeUtc(file);
            if (known.TryGetValue(file, out var one) && one.Saved == saved && one.Content.TryGetTarget(out T? content)) return content;
            content = read(file);
            known[file] = (saved, new WeakReference<T>(content));
            return content;
        }
    }
}
