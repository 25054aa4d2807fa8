using System.Diagnostics.CodeAnalysis;

namespace Kestrum;

/// <summary>A table that is written as a list of pairs; whoever owns it makes a dictionary of it once. Content writes it as a map.</summary>
[Authored]
public sealed class DictList<TKey, TValue> where TKey : notnull
{
    [MainField] public List<IdValuePair> pairs = [];

    [NotAuthored, Newtonsoft.Json.JsonIgnore] public Dictionary<TKey, TValue>? CachedDictionary;

    [Newtonsoft.Json.JsonIgnore] public int Count => pairs.Count;

    /// <summary>Of the first pair with this key; nothing when there is none.</summary>
    [return: MaybeNull]
    public TValue FindValue(TKey key)
    {
        foreach (IdValuePair pair in pairs)
            if (Comparer<TKey>.Default.Compare(pair.key, key) == 0)
                return pair.value;
        return default;
    }

    /// <summary>Throws when a key stands there twice.</summary>
    public Dictionary<TKey, TValue> ConvertToDictionary() => FillFromPairs(new Dictionary<TKey, TValue>(Count));

    public Dictionary<TKey, TValue> CacheToInternalDictionary()
    {
        CachedDictionary ??= new Dictionary<TKey, TValue>(Count);
        CachedDictionary.Clear();
        return FillFromPairs(CachedDictionary);
    }

    public void Clear() => pairs.Clear();

    Dictionary<TKey, TValue> FillFromPairs(Dictionary<TKey, TValue> dictionary)
    {
        foreach (IdValuePair pair in pairs) dictionary.Add(pair.key, pair.value);
        return dictionary;
    }

    [Authored]
    public sealed class IdValuePair
    {
        public TKey key = default!;
        public TValue value = default!;
    }
}
