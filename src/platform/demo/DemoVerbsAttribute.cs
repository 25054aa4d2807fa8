using System.Reflection;

namespace Kestrum.Platform;

/// <summary>On a static class whose property All lists what demos can do beside your own code. Nobody else needs to hear of it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DemoVerbsAttribute : Attribute
{
    public static IEnumerable<DemoVerb> In(IEnumerable<Assembly> code) =>
        code.Prepend(typeof(DemoVerb).Assembly).SelectMany(static part => part.GetTypes()).Where(static type => type.IsDefined(typeof(DemoVerbsAttribute), false))
            .SelectMany(static type => (IEnumerable<DemoVerb>)type.GetProperty("All", BindingFlags.Static | BindingFlags.Public)!.GetValue(null)!);
}
