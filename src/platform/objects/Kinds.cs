using System.Collections.Concurrent;

namespace Kestrum.Platform;

/// <summary>
/// Tells roughly which kinds of components hang somewhere in a tree. A place has tens of thousands of things, and whoever looks for one
/// kind passes by all trees that have none of it.
/// </summary>
static class Kinds
{
    /// <summary>With more of them, hardly any tree has none.</summary>
    const int Most = 4;

    static readonly ConcurrentDictionary<Type, ulong> marks = [];
    static readonly List<Type> known = [];
    static readonly Lock gate = new();
    static volatile int count;

    /// <summary>Two bits of 64. Others may have one of them, but seldom both.</summary>
    public static ulong MarkOf(Component component) => marks.TryGetValue(component.GetType(), out ulong mark) ? mark : Learn(component.GetType());

    /// <summary>The marks of all kinds that are a T. Where a tree has none of them there is no T; a mark without bits is everywhere.</summary>
    public static ulong[] Of<T>() where T : class
    {
        Wanted wanted = Asked<T>.Wanted;
        return wanted.Known == count ? wanted.Marks : (Asked<T>.Wanted = LookAgain(typeof(T), wanted)).Marks;
    }

    static ulong Learn(Type type)
    {
        lock (gate)
        {
            if (marks.TryGetValue(type, out ulong mark)) return mark;
            // The second bit moves on by another step in each round, so that no two of the first 2,000 have the same two.
            (int round, int first) = Math.DivRem(known.Count, 64);
            mark = 1ul << first | 1ul << (first + 1 + round % 31) % 64;
            known.Add(type);
            marks[type] = mark;
            count = known.Count;
            return mark;
        }
    }

    static Wanted LookAgain(Type type, Wanted before)
    {
        lock (gate)
        {
            ulong[] all = [.. before.Marks, .. known.Skip(before.Known).Where(type.IsAssignableFrom).Select(static kind => marks[kind])];
            return new Wanted(known.Count, all.Length > Most ? [0] : all);
        }
    }

    sealed record Wanted(int Known, ulong[] Marks);

    static class Asked<T>
    {
        public static Wanted Wanted = new(0, []);
    }
}
