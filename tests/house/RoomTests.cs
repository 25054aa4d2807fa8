/*
 * Guards the order of the folders under src/game, called rooms, and the number of places that read
 * GameWorld.Self. Both tests take the resolved names from the shared HouseCode. RoomOf turns the
 * path of a file into its room, and the position in the joined list of stairs, subjects and roof
 * decides who may use whom.
 */
using Microsoft.CodeAnalysis;

namespace Kestrum.Tests;

/// <summary>Each room of the game knows those before it; docs/code.md tells why.</summary>
public class RoomTests
{
    static readonly string[] stairs = ["core", "car", "carview", "characters", "pay", "meta", "workshop", "driving"];

    /// <summary>Subjects that meet through the house, never each other.</summary>
    static readonly string[] subjects = ["races", "town", "orders", "painting", "customisation", "shop", "online"];
    static readonly string[] roof = ["start", "devtools"];

    [Fact]
    public void ARoomKnowsOnlyThoseBeforeIt()
    {
        var code = HouseCode.Read.Value;
        string game = Path.Combine(code.Root, "src/game");
        string[] rooms = [.. stairs, .. subjects, .. roof];
        // Names without source in the game, such as those of libraries, have no homes and drop
        // out, as do names with a part in the user's own room. Files directly in src/game have the
        // room "" and are not judged.
        var known = from found in code.NamesIn("src/game")
                    let room = RoomOf(game, found.Place.SyntaxTree)
                    where room != ""
                    let homes = found.Named.Locations.Where(place => place.SourceTree?.FilePath.StartsWith(game) == true).Select(place => RoomOf(game, place.SourceTree!)).Distinct().ToArray()
                    where homes.Length > 0 && !homes.Contains(room)
                    // What several rooms add to belongs to the first of them.
                    let home = homes.MinBy(name => Array.IndexOf(rooms, name))!
                    where home != ""
                    select (Room: room, Home: home, Text: $"{Path.GetRelativePath(game, found.Place.SyntaxTree.FilePath)}:{found.Place.GetLocation().GetLineSpan().StartLinePosition.Line + 1} uses {found.Named.Name} of the room '{home}'");
        var all = known.ToArray();
        // An unlisted room would get index -1 and pass as the lowest step, so this check must come
        // before the order is compared.
        Assert.Empty(all.SelectMany(use => new[] { use.Room, use.Home }).Distinct().Except(rooms));

        // Driving (7) may use car (1), but car may not use pay (4). Races and town may not use
        // each other in either direction, whatever their order in the list.
        string[] wrong = [.. all.Where(use => subjects.Contains(use.Room) && subjects.Contains(use.Home) || Array.IndexOf(rooms, use.Home) > Array.IndexOf(rooms, use.Room)).Select(use => use.Text).Order()];
        if (wrong.Length > 0) Assert.Fail($"These look up the stairs, or into another subject:\n{string.Join("\n", wrong)}");
    }

    /// <summary>So many places still reach for the whole game instead of being handed it, most of them demos. The number only falls.</summary>
    const int StillReach = 61;

    [Fact]
    public void WhoNeedsTheWorldIsHandedIt()
    {
        // Each read counts, so two on one line are two places. Exactly 61 still passes.
        string[] reaching = [.. HouseCode.Read.Value.NamesIn("src/game").Where(static found => found.Named is IPropertySymbol { Name: "Self", ContainingType.Name: nameof(GameWorld) })
            .Select(static found => $"{found.Place.SyntaxTree.FilePath}:{found.Place.GetLocation().GetLineSpan().StartLinePosition.Line + 1}").Order()];
        if (reaching.Length > StillReach) Assert.Fail($"{reaching.Length} places read GameWorld.Self, {StillReach} did before:\n{string.Join("\n", reaching)}");
    }

    static string RoomOf(string game, SyntaxTree file) =>
        Path.GetRelativePath(game, file.FilePath).Split(Path.DirectorySeparatorChar) is [var room, _, ..] ? room : "";
}
