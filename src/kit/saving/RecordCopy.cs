/*
 * Copies a record and what hangs from it by reflection, while strings, delegates and map keys stay
 * shared with the source. Copy looks up the runtime type in ways, where WayFor puts one delegate
 * per type, and that delegate calls Copy again for inner values, one level deeper. GetReady fills
 * the same cache beforehand, so that a later copy need not build it.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kestrum;

/// <summary>A record as it is now, in a tenth of the time that its text takes. So the text can be written while the game goes on.</summary>
static class RecordCopy
{
    /// <summary>Records are trees; should one ever bite its tail, this is where it ends.</summary>
    const int Deepest = 32;

    /// <summary>
    /// MemberwiseClone is protected, hence the reflection; the delegate takes the object to clone
    /// as its argument.
    /// </summary>
    static readonly Func<object, object> cloneFlat = typeof(object).GetMethod(nameof(MemberwiseClone), BindingFlags.Instance | BindingFlags.NonPublic)!.CreateDelegate<Func<object, object>>();
    static readonly ConcurrentDictionary<Type, Func<object, int, object>> ways = new();

    public static object Of(object record) => Copy(record, 0);

    /// <summary>Learns how this and all in it is copied, by copying empty ones.</summary>
    public static void GetReady(Type type)
    {
        if (type.IsAbstract || type.IsArray || !HoldsMore(type) || ways.ContainsKey(type)) return;
        // Without a constructor run, reference fields are null, so little is copied. It also
        // enters the type in ways before the inner types are visited, which ends the recursion for
        // a type that contains itself.
        Copy(type.IsGenericType ? Activator.CreateInstance(type)! : RuntimeHelpers.GetUninitializedObject(type), 0);
        foreach (Type inner in type.IsGenericType ? type.GetGenericArguments() : FieldsOf(type).Select(static field => field.FieldType)) GetReady(inner);
    }

    /// <summary>
    /// The record is level 0 and levels up to 32 are copied; what lies at 33 is the source's own
    /// object.
    /// </summary>
    static object Copy(object thing, int depth) => thing is string || depth > Deepest ? thing : ways.GetOrAdd(thing.GetType(), static type => WayFor(type))(thing, depth + 1);

    static Func<object, int, object> WayFor(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsAssignableTo(typeof(Delegate))) return static (thing, _) => thing;
        if (type.IsGenericType && type.GetGenericTypeDefinition() is var kind)
        {
            if (kind == typeof(List<>)) return Make(nameof(CopyList));
            if (kind == typeof(Dictionary<,>)) return Make(nameof(CopyMap));
        }
        FieldInfo[] deep = [.. FieldsOf(type).Where(static field => HoldsMore(field.FieldType))];
        return (thing, depth) =>
        {
            // The flat clone already has every field; only those that can lead to shared objects
            // are replaced. A struct is boxed here, so SetValue changes the cloned box.
            object copy = cloneFlat(thing);
            foreach (FieldInfo field in deep)
                if (field.GetValue(thing) is { } inner)
                    field.SetValue(copy, Copy(inner, depth));
            return copy;
        };

        Func<object, int, object> Make(string method) => typeof(RecordCopy).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type.GetGenericArguments()).CreateDelegate<Func<object, int, object>>();
    }

    static object CopyList<T>(object thing, int depth)
    {
        var copy = new List<T>((List<T>)thing);
        if (HoldsMore(typeof(T)))
            for (int i = 0; i < copy.Count; i++)
                if (copy[i] is { } item)
                    copy[i] = (T)Copy(item, depth);
        return copy;
    }

    static object CopyMap<TKey, T>(object thing, int depth) where TKey : notnull
    {
        var map = (Dictionary<TKey, T>)thing;
        // The comparer goes along, or keys could match differently in the copy.
        if (!HoldsMore(typeof(T))) return new Dictionary<TKey, T>(map, map.Comparer);
        var copy = new Dictionary<TKey, T>(map.Count, map.Comparer);
        foreach ((TKey key, T value) in map) copy.Add(key, value == null ? value : (T)Copy(value, depth));
        return copy;
    }

    /// <summary>
    /// A struct counts only if some field within it does: three floats give false, a struct with a
    /// list true. Primitives must be ruled out first, as a float has a float field and would
    /// recurse without end.
    /// </summary>
    static bool HoldsMore(Type type) => type != typeof(string) && !type.IsAssignableTo(typeof(Delegate)) && (type.IsValueType ? !type.IsPrimitive && !type.IsEnum && FieldsOf(type).Any(static field => HoldsMore(field.FieldType)) : true);

    /// <summary>
    /// GetFields leaves out private fields of base classes, so each level is asked for its own.
    /// </summary>
    static IEnumerable<FieldInfo> FieldsOf(Type type)
    {
        for (Type? at = type; at != null && at != typeof(object); at = at.BaseType)
            foreach (FieldInfo field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                yield return field;
    }
}
