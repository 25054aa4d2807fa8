namespace Kestrum;

/// <summary>
/// The public methods of such a class are commands of the cheat menu and of demos, its bool properties are switches. Its constructor
/// is given the world; a static class does without.
/// Put one beside your own code; nobody else needs to hear of it.
/// </summary>
/// <param name="group">The heading in the menu, such as "Town".</param>
/// <param name="icon">Of all its commands that have none of their own, from ui/icons.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CheatsAttribute(string group, string icon) : Attribute
{
    public string Group => group;
    public string Icon => icon;
}

/// <summary>From ui/icons, for a single command.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
public sealed class IconAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>What a text may be: the name of a member beside the command that lists it. The menu offers it, and a wrong one is refused.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class OneOfAttribute(string member) : Attribute
{
    public string Member => member;
}


/// <summary>What a player may have before he begins: every demo can use it for that.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method | AttributeTargets.Property)]
public sealed class OwnedAttribute : Attribute;

/// <summary>What comes without the player's doing, such as the next day: every demo can use it at any time.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method | AttributeTargets.Property)]
public sealed class HappensAttribute : Attribute;
