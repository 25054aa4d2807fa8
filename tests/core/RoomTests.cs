/*
 * Reads the C# sources in the room folders as plain text and fails when a room uses a type, or a
 * GameWorld member, that another room owns. One pass over the stripped lines learns which room
 * owns which name, a second collects the names that a room declares for itself, and the last looks
 * up the used names in both. Regular expressions do the recognising, so the check sees words, not
 * symbols.
 */
using System.Text.RegularExpressions;

namespace Kestrum.Tests;

/// <summary>Subjects that live in rooms of their own meet through the house, never each other; docs/code.md tells how.</summary>
public partial class RoomTests
{
    static readonly string[] rooms = ["races", "town", "orders", "painting", "customisation", "shop", "online"];

    [Fact]
    public void NoRoomOfTheGameKnowsAnother()
    {
        string game = Path.Combine(Kestrum.ContentFolder.Find(), "../src/game");
        (string Room, string Name, string[] Lines)[] files =
        [
            .. from room in rooms
               let folder = Path.Combine(game, room)
               where Directory.Exists(folder)
               from file in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories)
               select (room, Path.GetRelativePath(game, file), File.ReadAllLines(file).Select(line => Words().Replace(line, "")).ToArray()),
        ];
        // A room without a folder is passed over above, so this is what stops a wrong path from
        // looking like a good result.
        Assert.NotEmpty(files);

        // What several folders share, such as the world, belongs to the house; what a room adds to it does not.
        var known = files.SelectMany(file => file.Lines.SelectMany(line => Type().Matches(line)).Select(found => (found.Groups[1].Value, file.Room)))
            .Where(type => type.Value != nameof(GameWorld)).Distinct().GroupBy(type => type.Value).Where(type => type.Count() == 1).ToDictionary(type => type.Key, type => type.Single().Room);
        // The prefix keeps members apart from types: "public int Money;" in the shop is noted as
        // "world.Money".
        foreach (var file in files.Where(file => file.Lines.Any(line => line.Contains($"partial class {nameof(GameWorld)}"))))
            foreach (Match member in file.Lines.SelectMany(line => Member().Matches(line)))
                known[$"world.{member.Groups[1].Value}"] = file.Room;

        // Nobody uses a type of another room who has a member of that name himself.
        var own = files.SelectMany(file => file.Lines.SelectMany(line => OwnMember().Matches(line)).Select(found => (file.Room, found.Groups[1].Value))).ToHashSet();
        // Enum members have no type before them, so OwnMember misses them; lines are joined
        // because a body may span several.
        foreach (var file in files)
            foreach (Match body in EnumBody().Matches(string.Join('\n', file.Lines)))
                own.UnionWith(EnumMember().Matches(body.Groups[1].Value).Select(member => (file.Room, member.Value)));
        // Stripping leaves each line in its place, so the index plus one is the line in the
        // source.
        string[] faults =
        [
            .. from file in files
               from line in file.Lines.Index()
               from used in Used().Matches(line.Item)
               let name = used.Groups[1].Success ? $"world.{used.Groups[1].Value}" : used.Value
               where known.TryGetValue(name, out string? owner) && owner != file.Room && !own.Contains((file.Room, name))
               select $"{file.Name}:{line.Index + 1} uses {name} of the room '{known[name]}'",
        ];
        if (faults.Length > 0) Assert.Fail(string.Join("\n", faults));
    }

    /// <summary>
    /// The blank before the closing quotes parts the pattern's quote from the raw string's end;
    /// IgnorePatternWhitespace makes it count for nothing.
    /// </summary>
    [GeneratedRegex("""//.*|"[^"]*" """, RegexOptions.IgnorePatternWhitespace)] private static partial Regex Words();
    [GeneratedRegex(@"\b(?:class|struct|enum|interface|record)\s+([A-Z]\w*)")] private static partial Regex Type();
    [GeneratedRegex(@"^\s+(?:\w+\s+)*[\w<>\[\],.?]+\s+([A-Z]\w*)\s*(?:[;={(]|=>)")] private static partial Regex OwnMember();
    [GeneratedRegex(@"\benum\s+\w+\s*\{([^}]*)\}")] private static partial Regex EnumBody();
    [GeneratedRegex(@"\b[A-Z]\w*")] private static partial Regex EnumMember();
    [GeneratedRegex(@"^\s+(?:public|internal)\s.*?\b(\w+)\s*(?:[;={]|=>)")] private static partial Regex Member();
    /// <summary>
    /// Group 1 is set for world members only. "new Shop(" and "Shop.Open()" both give Shop, a bare
    /// "Open()" gives nothing.
    /// </summary>
    [GeneratedRegex(@"\b(?:[Ww]orld|Self)[!?]?\.(\w+)|(?<=\bnew )[A-Z]\w*|(?<![.\w])[A-Z]\w*\b(?!\()")] private static partial Regex Used();
}
