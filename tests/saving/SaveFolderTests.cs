/*
 * Exercises a save folder on the real disk, in a randomly named directory under the temp path.
 * xUnit makes a new instance of the class for each test case, so no test sees another's saves, and
 * Dispose deletes the directory afterwards. The tests write through the folder, then read back or
 * tamper with its files directly to play a failed write or damage.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public sealed class SaveFolderTests : IDisposable
{
    readonly SaveFolder saves = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(saves.Path)) Directory.Delete(saves.Path, recursive: true);
    }

    [Fact]
    public void TheVersionBeforeStaysAsASpare()
    {
        saves.Write("player.json", "first");
        saves.Write("player.json", "second");

        Assert.Equal("second", saves.Read("player.json"));
        Assert.Equal("first", saves.ReadSpare("player.json"));
        Assert.Equal(["player.json"], saves.List(".json"));
    }

    [Fact]
    public void AWriteThatFailsLeavesWhatWasThere()
    {
        saves.Write("player.json", "first");
        // A directory blocks the name that the write needs. IOException and
        // UnauthorizedAccessException both derive from SystemException, so either will do below.
        Directory.CreateDirectory(Path.Combine(saves.Path, "player.json.new")); // as good as a full disk

        Assert.ThrowsAny<SystemException>(() => saves.Write("player.json", "second"));

        Assert.Equal("first", saves.Read("player.json"));
    }

    [Fact]
    public void ABrokenTextIsKeptOutOfTheWay()
    {
        saves.Write("player.json", "{ half");
        saves.PutAside("player.json");

        Assert.Null(saves.Read("player.json"));
        // Reading finds nothing, yet one file is left: the text was moved, not deleted.
        Assert.Single(Directory.GetFiles(saves.Path));
    }

    [Fact]
    public void ADamagedListOfWhatWasSavedTogetherKeepsNobodyOut()
    {
        saves.Write("player.json", "first");
        File.WriteAllText(Path.Combine(saves.Path, "unfinished"), new string('\0', 40));
        using var next = new SaveFolder(saves.Path);

        Assert.Equal("first", next.Read("player.json"));
    }

    [Fact]
    public void ASecondGameIsKeptOutUntilTheFirstHasLeft()
    {
        using var second = new SaveFolder(saves.Path);
        // Leaving this block disposes the first folder, which gives up its claim.
        using (saves)
        {
            saves.Claim();
            Assert.Throws<SaveFolderInUseException>(second.Claim);
        }
        second.Claim();
    }

    [Theory]
    [InlineData("../player.json")]
    [InlineData("..")]
    public void NamesNeverLeadOutOfTheFolder(string name) => Assert.Throws<ArgumentException>(() => saves.Write(name, ""));
}
