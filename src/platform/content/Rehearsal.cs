using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kestrum.Platform;

/// <summary>
/// Has code translated and fields looked up before anybody needs them. Otherwise the first of everything, such as the first
/// car, would stop the picture for as long as its code is long.
/// </summary>
public static class Rehearsal
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Runs beside the game, for a few seconds.</summary>
    public static void Begin(params Assembly[] all)
    {
        Task.Run(() => PrepareAll(all));
        FallRehearsal.Begin();
    }

    static void PrepareAll(Assembly[] all)
    {
        foreach (Type type in all.SelectMany(assembly => assembly.GetTypes()))
        {
            if (type.ContainsGenericParameters || type.IsInterface) continue;
            if (typeof(Component).IsAssignableFrom(type)) Fields.Of(type);
            foreach (MethodBase method in type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own)))
                if (!method.IsAbstract && !method.ContainsGenericParameters)
                    Prepare(method);
        }
    }

    static void Prepare(MethodBase method)
    {
        try
        {
            method.MethodHandle.GetFunctionPointer(); // without it, those of interfaces are passed over
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        catch (PlatformNotSupportedException)
        {
            // Some of what calls libraries is translated only when it does.
        }
    }
}
