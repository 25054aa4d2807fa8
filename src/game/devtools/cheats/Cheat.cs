/*
 * Makes commands out of the public methods and writable bool properties of a class, found by
 * reflection. Of creates the object they work on and wraps each member; the constructor derives
 * the words, group, icon and kind. Match tells whether a text begins with the command's words, and
 * Do turns the words given to it into arguments, calls the method and returns its text. What
 * cannot be understood ends in a DemoFailure that says what was wanted.
 */
using System.Globalization;
using System.Reflection;

namespace Kestrum;

/// <summary>One command, called by the words of its method: FullTank is "full tank".</summary>
public sealed class Cheat
{
    readonly MethodInfo method;
    readonly PropertyInfo? toggle;
    readonly ParameterInfo[] parameters;
    /// <summary>
    /// The object the members are called on, shared by all commands of one Of run; null for a
    /// static class.
    /// </summary>
    readonly object? room;
    readonly string[] words;

    Cheat(MemberInfo member, MethodInfo method, object? room)
    {
        (this.method, this.room, toggle, parameters) = (method, room, member as PropertyInfo, method.GetParameters());
        // Each capital after the first letter begins a word, so SetHP would be "set h p".
        Name = string.Concat(member.Name.Select(static (letter, place) => place > 0 && char.IsUpper(letter) ? $" {letter}" : $"{letter}")).ToLowerInvariant();
        words = Name.Split(' ');
        // The class must carry this attribute; without it the next line fails on null.
        CheatsAttribute about = member.DeclaringType!.GetCustomAttribute<CheatsAttribute>()!;
        (Group, Icon) = (about.Group, member.GetCustomAttribute<IconAttribute>()?.Name ?? about.Icon);
        // The member's own mark goes before that of its class, and Happens before Owned on the
        // same level. With neither it is Staged.
        Kind = Is<HappensAttribute>(member) ? EStepKind.Happens : Is<OwnedAttribute>(member) ? EStepKind.Owned
            : Is<HappensAttribute>(member.DeclaringType!) ? EStepKind.Happens : Is<OwnedAttribute>(member.DeclaringType!) ? EStepKind.Owned : EStepKind.Staged;

        static bool Is<T>(MemberInfo one) where T : Attribute => one.IsDefined(typeof(T), false);
    }

    public string Name { get; }
    public string Group { get; }
    public string Icon { get; }

    /// <summary>What it is in a demo that plays as a player does.</summary>
    public EStepKind Kind { get; }
    public bool IsSwitch => toggle != null;

    /// <summary>A switch for something that this place does not have is off.</summary>
    public bool IsOn
    {
        get
        {
            try
            {
                // Reflection wraps what the getter throws. Only a wrapped DemoFailure means "off";
                // other errors go on to the caller.
                return toggle?.GetValue(room) is true;
            }
            catch (TargetInvocationException missing) when (missing.InnerException is DemoFailure)
            {
                return false;
            }
        }
    }

    /// <summary>What it uses when nothing else is said; "" when there is none.</summary>
    public string Usual => string.Join(' ', parameters.Where(static parameter => parameter.HasDefaultValue).Select(static parameter => Convert.ToString(parameter.DefaultValue, CultureInfo.InvariantCulture)));

    /// <summary>Must be told what with.</summary>
    public bool IsOpen => !IsSwitch && parameters.Any(static parameter => !parameter.HasDefaultValue);

    /// <summary>What can be said first; empty when it is free to choose.</summary>
    public IReadOnlyList<string> Choices => parameters.Length == 0 || IsSwitch ? [] : ChoicesOf(parameters[0]);

    internal static IEnumerable<Cheat> Of(Type home)
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly;
        // A static class is abstract to reflection and needs no object. Others need a constructor
        // that takes the game world. As this is an iterator, going through the result twice makes
        // a second object.
        object? room = home.IsAbstract ? null : Activator.CreateInstance(home, GameWorld.GetOrMake());
        // Tokens put methods before properties. Accessors are methods too, but have special names
        // and are left out, so that a switch does not appear twice.
        foreach (MemberInfo member in home.GetMembers(Own).OrderBy(static member => member.MetadataToken))
            if (member is PropertyInfo { PropertyType: var type, SetMethod: { } setter } && type == typeof(bool)) yield return new Cheat(member, setter, room);
            else if (member is MethodInfo { IsSpecialName: false } method) yield return new Cheat(member, method, room);
    }

    /// <summary>How many words of a text name this one; 0 when it means another.</summary>
    internal int Match(string[] said) =>
        said.Length >= words.Length && words.SequenceEqual(said.Take(words.Length), StringComparer.OrdinalIgnoreCase) ? words.Length : 0;

    /// <summary>Gives back what it has to tell, if anything.</summary>
    internal async Task<string?> Do(string[] said)
    {
        // Without this flag a DemoFailure from the command would arrive wrapped, and its caller
        // could not catch it as such.
        object? result = method.Invoke(room, BindingFlags.DoNotWrapExceptions, null, Read(said), null);
        if (result is Task task) await task;
        // Result does not block, because the task was awaited above. Anything but a text or a task
        // with a text gives null.
        return result as string ?? (result as Task<string>)?.Result;
    }

    /// <summary>
    /// Matches words to parameters by position. If the last parameter is a text, it takes all that
    /// is left: with two parameters, "a b c" becomes "a" and "b c".
    /// </summary>
    object?[] Read(string[] said)
    {
        // A switch called without a word is flipped. With "on" or "off" it goes the usual way, as
        // its setter has one bool parameter.
        if (IsSwitch && said.Length == 0) return [!IsOn];
        // The last text may have several words.
        if (said.Length > parameters.Length && parameters is [.., { ParameterType: var last }] && last == typeof(string))
            said = [.. said.Take(parameters.Length - 1), string.Join(' ', said.Skip(parameters.Length - 1))];
        if (said.Length > parameters.Length) throw new DemoFailure($"'{Name}' does not know what to do with '{string.Join(' ', said.Skip(parameters.Length))}'");
        // A parameter without a word gets its default value, or the command is refused with the
        // possible choices.
        return [.. parameters.Select((parameter, place) =>
            place < said.Length ? Read(parameter, said[place])
            : parameter.HasDefaultValue ? parameter.DefaultValue
            : throw new DemoFailure($"'{Name}' needs a {parameter.Name}{Suggest.Instead("", ChoicesOf(parameter))}"))];
    }

    object Read(ParameterInfo parameter, string said)
    {
        Type type = parameter.ParameterType;
        if (ChoicesOf(parameter) is { Count: > 0 } choices)
        {
            // Capitals do not matter in what was said, but the listed spelling is what goes on, so
            // Enum.Parse finds the name. Bare numbers, which Enum.Parse would take, are refused
            // unless listed.
            string choice = choices.FirstOrDefault(choice => choice.Equals(said, StringComparison.OrdinalIgnoreCase))
                ?? throw new DemoFailure($"'{Name}' knows no {parameter.Name} '{said}'{Suggest.Instead(said, choices)}");
            return type.IsEnum ? Enum.Parse(type, choice) : choice;
        }
        // A text is checked only against a list that has entries; with none, or an empty one, it
        // passes as it is.
        if (type == typeof(string)) return said;
        if (type == typeof(bool) && said is "on" or "off") return said == "on";
        if (type == typeof(int) && int.TryParse(said, CultureInfo.InvariantCulture, out int whole)) return whole;
        // The invariant culture makes "0.5" mean the same on every system.
        if (type == typeof(float) && float.TryParse(said, CultureInfo.InvariantCulture, out float number)) return number;
        throw new DemoFailure($"'{Name}' wants {(type == typeof(bool) ? "on or off" : $"a number as {parameter.Name}")}, not '{said}'");
    }

    IReadOnlyList<string> ChoicesOf(ParameterInfo parameter)
    {
        // The attribute names a property or field of the command's class, private ones included.
        // It is read on each call, so the list may change while the game runs.
        if (parameter.GetCustomAttribute<OneOfAttribute>() is { Member: var name })
        {
            const BindingFlags Beside = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
            Type home = method.DeclaringType!;
            object? choices = home.GetProperty(name, Beside) is { } property ? property.GetValue(room) : home.GetField(name, Beside)?.GetValue(room);
            // A wrong member name is a mistake in the command, not in what was said, hence no
            // DemoFailure.
            return choices is IEnumerable<string> texts ? [.. texts] : throw new InvalidOperationException($"{home.Name} has no '{name}' that lists texts");
        }
        // Most ids of cars have no car yet.
        if (parameter.ParameterType == typeof(ECarID)) return [.. GameWorld.GetOrMake().carsDb.meta.Keys.Select(static id => id.ToString())];
        return parameter.ParameterType.IsEnum ? Enum.GetNames(parameter.ParameterType) : [];
    }
}
