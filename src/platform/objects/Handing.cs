using System.Collections.Concurrent;
using System.Reflection;

namespace Kestrum.Platform;

/// <summary>On a field of a component: it is filled before the constructor runs, so the class lists what it needs and reaches for nobody.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class HandedAttribute : Attribute;

/// <summary>There is one for the whole game, and components are <see cref="HandedAttribute">handed</see> it.</summary>
public interface IHanded<T> where T : class, IHanded<T>
{
    static abstract T ToHand { get; }
}

/// <summary>Fills what components list as <see cref="HandedAttribute">handed</see>.</summary>
static class Handing
{
    static readonly ConcurrentDictionary<Type, (FieldInfo Field, Func<object> Get)[]> known = new();

    public static void To(Component component)
    {
        foreach ((FieldInfo field, Func<object> get) in known.GetOrAdd(component.GetType(), static type => [.. WantedBy(type)])) field.SetValue(component, get());
    }

    static IEnumerable<(FieldInfo, Func<object>)> WantedBy(Type? type)
    {
        for (; type != typeof(Component); type = type!.BaseType)
            foreach (FieldInfo field in type!.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (field.IsDefined(typeof(HandedAttribute)))
                    yield return (field, typeof(Handing).GetMethod(nameof(Of), BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(field.FieldType).CreateDelegate<Func<object>>());
    }

    static object Of<T>() where T : class, IHanded<T> => T.ToHand;
}
