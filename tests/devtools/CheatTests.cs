/*
 * Tests how typed words find a cheat and its argument, and that the game's own cheats have unique
 * names and existing icons. The first test builds cheats from the class Room, whose methods leave
 * their outcome in the static field done or return it. Refusals arrive as a DemoFailure, whose
 * message is compared in the same way.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public class CheatTests
{
    static string done = "";

    [Theory]
    [InlineData("energy", "10 points")]
    [InlineData("energy 3", "3 points")]
    [InlineData("energy drink", "a drink")] // the longer name wins
    [InlineData("energy lots", "'energy' wants a number as points, not 'lots'")]
    [InlineData("enrgy drink", "there is no cheat 'enrgy drink'; did you mean 'energy drink'?")]
    [InlineData("finish quest Bread", "bread finished")]
    [InlineData("finish quest cake", "'finish quest' knows no quest 'cake'; use one of: bread, rain")]
    [InlineData("finish quest", "'finish quest' needs a quest; use one of: bread, rain")]
    [InlineData("say low tide", "low tide")]
    [InlineData("free cars", "True")]
    [InlineData("free cars off", "False")]
    [InlineData("later", "after a while")]
    public async Task ACheatIsCalledByItsWords(string text, string outcome)
    {
        (done, Room.FreeCars) = ("", false);
        // Only the cheats of Room take part, so the suggestions and lists in the expected messages
        // do not depend on the game's own.
        Cheat[] cheats = [.. Cheat.Of(typeof(Room))];
        string? told = null;
        try
        {
            told = await Cheats.Do(text, cheats);
        }
        catch (DemoFailure refusal)
        {
            done = refusal.Message;
        }
        // A returned text comes first, then what was left in done. If both are missing, the switch
        // is shown: "free cars" returns nothing and leaves done empty, so "True" is compared.
        Assert.Equal(outcome, told ?? (done == "" ? $"{Room.FreeCars}" : done));
    }

    [Fact]
    public void EveryCheatOfTheGameHasANameAndAnIconThatExist()
    {
        Assert.Equal(Cheats.All.Select(cheat => cheat.Name), Cheats.All.Select(cheat => cheat.Name).Distinct());
        string icons = Path.Combine(Kestrum.ContentFolder.Find(), "ui", "icons");
        Assert.All(Cheats.All, cheat => Assert.True(File.Exists(Path.Combine(icons, $"{cheat.Icon}.svg")), $"'{cheat.Name}' has no icon '{cheat.Icon}'"));
    }

    [Cheats("Test", "money")]
    static class Room
    {
        static IEnumerable<string> Quests => ["bread", "rain"];

        public static bool FreeCars { get; set; }
        public static void Energy(int points = 10) => done = $"{points} points";
        public static void EnergyDrink() => done = "a drink";
        /// <summary>
        /// The argument arrives in the spelling of Quests: "Bread" is typed, and "bread finished"
        /// comes back.
        /// </summary>
        public static string FinishQuest([OneOf(nameof(Quests))] string quest) => $"{quest} finished";
        public static void Say(string text) => done = text;

        public static async Task Later()
        {
            // The yield lets the method return before done is set, so the row "later" passes only
            // if Cheats.Do waits for the task.
            await Task.Yield();
            done = "after a while";
        }
    }
}
