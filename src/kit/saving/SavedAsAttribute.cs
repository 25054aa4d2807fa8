using System.Reflection;

namespace Kestrum;

/// <summary>On a record: the name of its file. Players have such files, so it stays when the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SavedAsAttribute(string name) : Attribute
{
    /// <summary>It tells of this computer, such as its window, and would be wrong on any other.</summary>
    public bool StaysHere { get; init; }

    public static string NameOf(Type record) => record.GetCustomAttribute<SavedAsAttribute>()?.Name ?? record.FullName!;

    string Name => name;
}
