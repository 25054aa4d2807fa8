using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;

namespace Kestrum.Platform;

/// <summary>What has been read, until nobody uses it any more. Only the garbage collector knows who is still used: so let go of everything, and take back what it leaves.</summary>
sealed class Kept<TKey, TValue>(Func<TValue, IDisposable?> dataOf, IEqualityComparer<TKey>? names = null) where TKey : notnull where TValue : class
{
    readonly ConcurrentDictionary<TKey, Entry> entries = new(names);

    public IEnumerable<TKey> Keys => entries.Keys;
    public IEnumerable<TValue> Values => entries.Values.Select(static entry => entry.Value).OfType<TValue>();

    public TValue this[TKey key] { set => entries[key] = new Entry(value); }

    /// <summary>Whoever asks for one that was let go of has it, as long as somebody uses it.</summary>
    public bool TryGetValue(TKey key, [NotNullWhen(true)] out TValue? value)
    {
        value = entries.TryGetValue(key, out Entry? entry) ? entry.Value : null;
        return value != null;
    }

    /// <summary>Call what it returns when garbage has been collected.</summary>
    /// <param name="some">Nothing for all of them.</param>
    public Action LetGo(ICollection<TKey>? some = null)
    {
        (TKey Key, Entry Entry, IDisposable? Data)[] released = [.. entries.Where(entry => some?.Contains(entry.Key) != false).Select(entry => (entry.Key, entry.Value, entry.Value.Release(dataOf)))];
        return () =>
        {
            foreach ((TKey key, Entry entry, IDisposable? data) in released)
            {
                if (entry.TakeBack()) continue;
                entries.TryRemove(new(key, entry)); // somebody may have read it anew
                data?.Dispose();
            }
        };
    }

    sealed class Entry(TValue value)
    {
        readonly WeakReference<TValue> loosely = new(value);
        TValue? held = value;

        public TValue? Value => held ?? (loosely.TryGetTarget(out TValue? used) ? used : null);

        public IDisposable? Release(Func<TValue, IDisposable?> dataOf)
        {
            IDisposable? data = Value is { } used ? dataOf(used) : null;
            held = null;
            return data;
        }

        public bool TakeBack() => (held = Value) != null;
    }
}
