/*
 * Writes one content record into a throwaway folder, opens it together with the game's code folder
 * and expects Check to report a mistake that contains the given text.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What the game itself wants of its content.</summary>
public sealed class CheckTests
{
    [Theory]
    [InlineData("""{ "Entity": { "nameId": "anvil" } }""", "there is no text 'anvil'")]
    [InlineData("""{ "PullLever": { "main": { "word": "command_pull" } } }""", "there is no text 'command_pull'")]
    [InlineData("""{ "CarsDB": { "cars": { "Turnip": { "name": "Turnip" } } } }""", "Turnip cannot come anywhere")]
    [InlineData("""{ "UIDB": {} }""", "Money has no icon")]
    [InlineData("""{ "WalkingConfig": { "moveSpeed": 3 } }""", "WalkingConfig needs a number for 'CharacterHeight'")]
    public void ItSaysNoToWhatIsNotThere(string written, string expected)
    {
        using var folder = new ContentFolder(("thing.jsonc", written));
        // Looks for one fitting mistake and not for an exact list, because so small a content
        // folder may lack other things that Check reports too.
        Assert.Contains(new Content(folder.Folder, Kestrum.ContentFolder.Code).Check(), mistake => mistake.Message.Contains(expected));
    }
}
