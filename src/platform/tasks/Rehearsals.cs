using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Jitter2.Dynamics;

namespace Kestrum.Platform;

/// <summary>
/// What runs beside the game, without effect, only so that its code is quick by the time somebody needs it. It waits until the
/// player has arrived somewhere and looked round, because until then he waits for each processor.
/// </summary>
public static class Rehearsals
{
    const int MillisecondsToLookRound = 5000;

    const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly TaskCompletionSource arrival = new(TaskCreationOptions.RunContinuationsAsynchronously);
    static readonly Task quiet = arrival.Task.ContinueWith(static _ => Task.Delay(MillisecondsToLookRound), TaskScheduler.Default).Unwrap();

    /// <summary>As a task, because trouble in a rehearsal must not end the game.</summary>
    public static void Add(Action rehearse) => quiet.ContinueWith(_ => rehearse(), CancellationToken.None, TaskContinuationOptions.LongRunning, TaskScheduler.Default);

    /// <summary>Some code that calculates with vectors is left out when the game is built. This translates all of classes that will be needed at once.</summary>
    public static void Translate(params Type[] types) => Add(() => TranslateNow(types));

    /// <summary>The same for what the first loading screen would have to wait for.</summary>
    public static void TranslateAtOnce(params Type[] types) =>
        Task.Run(TurnOnce).ContinueWith(_ => TranslateNow([typeof(ContactData), typeof(EdgeSmoothing), typeof(OutlineTracer), typeof(CornerStream), typeof(MeshFacets), typeof(FacetEye), typeof(Foreground), typeof(Cover), typeof(SampleGrid), typeof(ForegroundPass), typeof(Skyline), typeof(Sight), typeof(ScenePass), typeof(ShadowPass), typeof(DrawList), typeof(MeshView), typeof(Transform), typeof(Tyre), typeof(LayerPlayer), typeof(Movement), typeof(PictureWeaver), typeof(TopLayer), typeof(Posture), .. types]));

    /// <summary>Whatever turns needs this, but only when its own code has been translated better: in the first seconds of play, for 30 ms.</summary>
    static void TurnOnce()
    {
        // To put things in order that are no objects is translated anew for each kind of them.
        new Hit[32].AsSpan().Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        foreach (float angle in (ReadOnlySpan<float>)[0.1f, 2, 1e6f]) _ = Vector128.SinCos(Vector128.Create(angle));
        // So is looking through a long word, on processors that compare much of it at once.
        string word = new('-', 80);
        _ = word.LastIndexOf('/');
        _ = word.Equals(new string('-', 80), StringComparison.OrdinalIgnoreCase);
    }

    static void TranslateNow(IEnumerable<Type> types)
    {
        // What goes on over several frames is a class within.
        foreach (Type type in types.SelectMany(static type => type.GetNestedTypes(Own).Prepend(type)))
        {
            PrepareAll(type);
            if (type.IsAssignableTo(typeof(IAsyncStateMachine)) && !type.ContainsGenericParameters && WaitOf(type) is { } wait) PrepareAll(wait);
        }
    }

    static void PrepareAll(Type type)
    {
        RuntimeTypeHandle[]? arguments = type.IsGenericType ? [.. type.GenericTypeArguments.Select(static one => one.TypeHandle)] : null;
        foreach (MethodInfo method in type.GetMethods(Own))
        {
            if (method is not { IsAbstract: false, ContainsGenericParameters: false }) continue;
            // What fulfils an interface, such as each step of a routine, is left out unless somebody has asked where it lies.
            if (method.IsVirtual) _ = method.MethodHandle.GetFunctionPointer();
            RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
        }
    }

    /// <summary>What keeps a task while it waits: .NET translates it anew for each, and has no name for it. Null where it is built otherwise.</summary>
    static Type? WaitOf(Type task)
    {
        Type? result = task.GetField("<>t__builder")?.FieldType.GetField("m_task", Own)?.FieldType.GenericTypeArguments.FirstOrDefault();
        return result == null ? null : typeof(AsyncTaskMethodBuilder<>).GetNestedType("AsyncStateMachineBox`1", Own)?.MakeGenericType(result, task);
    }

    public static void Begin() => arrival.TrySetResult();
}
