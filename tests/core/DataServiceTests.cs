/*
 * Sends records through a DataService into a random temporary folder and looks at what comes back,
 * also after files were damaged, locked or written by hand. xUnit makes a new instance for each
 * case, so stage, folder and service are never shared, and Dispose clears them away. A second
 * DataService on the same folder plays the next start of the game, because it knows only what lies
 * on the disk. Raw texts go in through SaveFolder.Write, which also keeps the text before as a
 * spare.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public sealed class DataServiceTests : IDisposable
{
    readonly TestStage test = new();
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));
    readonly DataService saves;

    public DataServiceTests() => saves = new DataService(folder);

    public void Dispose()
    {
        test.Dispose();
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void APlayerKeepsWhatHeHad()
    {
        var player = new GlobalPlayerData { moneyAmount = 1200, playerName = "Ann", language = ELanguage.German };
        player.SetNpcCustomName("assistant", "Ben");
        player.GetCouponsAllSaves().AddCoupons(CouponType.StreetWheels, 2);
        player.musicSaves.GetOrMake("low_tide").found = true;
        saves.PushData(player);
        Assert.True(saves.SaveAll());

        // The first service still holds the pushed record, so only a new one proves that the
        // values were read from the file.
        var again = new DataService(folder);
        Assert.True(again.TryLoad<GlobalPlayerData>());
        GlobalPlayerData loaded = again.GetData<GlobalPlayerData>()!;
        again.SaveAll();

        Assert.Equal((1200, "Ann", "Ben"), (loaded.moneyAmount, loaded.playerName, loaded.GetNpcCustomName("assistant")));
        Assert.Null(folder.ReadSpare("Kestrum.CoreData.GlobalPlayerData.json")); // nothing had changed, so the save before is not written over
    }

    /// <summary>
    /// Names are matched without regard to case, unknown fields are skipped and missing ones keep
    /// their default. The second case is found although another namespace stands before
    /// GlobalStats.json.
    /// </summary>
    [Theory]
    [InlineData("Kestrum.CoreData.GlobalStats.json", """{"RacesWon":3,"unknown":[1],"wheelsAssembled":4}""", 3)]
    [InlineData("Older.Names.GlobalStats.json", """{"racesWon":2}""", 2)]
    [InlineData("Kestrum.CoreData.GlobalStats.json", "{}", 0)]
    public void OlderFilesAreUnderstood(string file, string text, int racesWon)
    {
        folder.Write(file, text);

        Assert.True(saves.TryLoad<GlobalStats>());

        Assert.Equal(racesWon, saves.GetData<GlobalStats>()!.racesWon);
    }

    /// <summary>
    /// An empty file, a bare null and a text that stops halfway all count as broken, though "null"
    /// is valid JSON.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("""{"racesWon":""")]
    public void ABrokenFileCostsNoMoreThanTheLastSave(string broken)
    {
        const string file = "Kestrum.CoreData.GlobalStats.json";
        folder.Write(file, """{"racesWon":1}""");
        folder.Write(file, """{"racesWon":2}""");
        // Goes past SaveFolder on purpose: the second Write has made racesWon 1 the spare, and a
        // third would have replaced it with 2. So the load has to fall back to 1.
        File.WriteAllText(Path.Combine(folder.Path, file), broken);

        Assert.True(saves.TryLoad<GlobalStats>());

        Assert.Equal(1, saves.GetData<GlobalStats>()!.racesWon);
        // The unreadable file is set aside under a new name and not thrown away.
        Assert.True(File.Exists(Path.Combine(folder.Path, file + ".broken")));
    }

    [Fact]
    public void WhenTheSaveBeforeIsDamagedTooWhatCanBeReadStays()
    {
        const string file = "Kestrum.CoreData.GlobalStats.json", damaged = """{"racesWon":"soup","racesLost":3}""";
        // Written twice so that the file and its spare carry the same damage. "soup" is no number,
        // so racesWon stays 0, while racesLost is still read as 3.
        folder.Write(file, damaged);
        folder.Write(file, damaged);
        // Starts as null to tell an event that never came from one that said false, meaning that
        // no older save stood in.
        bool? hasOlder = null;
        saves.Damaged += older => hasOlder = older;

        Assert.True(saves.TryLoad<GlobalStats>());

        Assert.Equal((0, 3, false), (saves.GetData<GlobalStats>()!.racesWon, saves.GetData<GlobalStats>()!.racesLost, hasOlder));
    }

    [Fact]
    public void WhatAnotherProgramHoldsNeverBeginsAnew()
    {
        const string file = "Kestrum.CoreData.GlobalStats.json";
        folder.Write(file, """{"racesWon":1}""");
        // An open without sharing makes the read fail. Were that taken for a missing file, a fresh
        // record would be handed out and the next save would write it over the real one. The hold
        // ends with the method, before Dispose deletes the folder.
        using var held = new FileStream(Path.Combine(folder.Path, file), FileMode.Open, FileAccess.Read, FileShare.None);

        Assert.Throws<IOException>(() => new DataService(new SaveFolder(folder.Path) { Patience = TimeSpan.Zero }).GetOrLoad<GlobalStats>());
    }

    [Fact]
    public void ACarOfANewerGameIsKeptForIt()
    {
        const string file = "Kestrum.Gameplay.Car.PlayerCarsData.json";
        // CarOfTomorrow is no ECarID, so it cannot become a key of cars. Its text has to be
        // carried along and written back unchanged.
        folder.Write(file, """{"cars":{"CarOfTomorrow":{"wings":2},"Clerk":{"isPurchased":true}}}""");

        Assert.True(saves.TryLoad<PlayerCarsData>());
        CarData clerk = saves.GetData<PlayerCarsData>()!.cars[ECarID.Clerk];
        // A record without changes is not written again, so something must change for the save to
        // prove anything.
        clerk.adsWatched = 1;
        saves.SaveAll();

        Assert.True(clerk.isPurchased);
        Assert.Contains("\"adsWatched\":1", folder.Read(file));
        Assert.Contains("""CarOfTomorrow":{"wings":2}""", folder.Read(file));
    }

    [Fact]
    public void AListenerThatFailsKeepsNothingFromBeingWritten()
    {
        Exception? told = null;
        saves.SaveEnded += trouble => told = trouble;
        // Thrown while the save is getting under way. SaveAll must then return false and hand the
        // exception to SaveEnded, but the record still has to reach the disk.
        saves.Saving += () => throw new InvalidOperationException("a thing of the workshop is gone");
        saves.PushData(new GlobalStats { racesWon = 1 });

        Assert.False(saves.SaveAll());

        Assert.IsType<InvalidOperationException>(told);
        Assert.Contains("\"racesWon\":1", folder.Read("Kestrum.CoreData.GlobalStats.json"));
    }

    [Fact]
    public void WhereThereIsNoRoomForAllNothingIsHalfSaved()
    {
        const string player = "Kestrum.CoreData.GlobalPlayerData.json";
        saves.PushData(new GlobalPlayerData { moneyAmount = 500 });
        saves.PushData(new PlayerCarsData());
        saves.SaveAll();
        saves.GetData<GlobalPlayerData>()!.moneyAmount = 0;
        saves.GetData<PlayerCarsData>()!.cars[ECarID.Magpie] = new CarData { isPurchased = true };
        // Blocks the new file of the second record only. The player's record could be written by
        // itself, but then money 0 would lie beside a car list without the Magpie, so the 500 must
        // remain.
        using var held = new FileStream(Path.Combine(folder.Path, "Kestrum.Gameplay.Car.PlayerCarsData.json.new"), FileMode.Create, FileAccess.Write, FileShare.None); // as good as a full disk

        Assert.False(saves.SaveAll());

        Assert.Contains("\"moneyAmount\":500", folder.Read(player));
    }

    [Fact]
    public void ARecordThatCannotBeWrittenKeepsNoOtherBack()
    {
        Exception? told = null;
        folder.Exists("anything"); // folders that lie there from before make way when it is first asked
        saves.SaveEnded += trouble => told = trouble;
        saves.PushData(new GlobalStats { racesWon = 1 });
        saves.PushData(new PlayerBonuses { allCarsFree = 1 });
        // Opening a folder as a file raises UnauthorizedAccessException in .NET, where the held
        // file of the test above raises IOException. Here the other record must be written all the
        // same, and SaveEnded still hears of the trouble.
        Directory.CreateDirectory(Path.Combine(folder.Path, "Kestrum.CoreData.GlobalStats.json.new")); // a file that nobody may write

        Assert.False(saves.SaveAll());

        Assert.NotNull(told);
        Assert.Contains("\"allCarsFree\":1", folder.Read("Kestrum.CoreData.PlayerBonuses.json"));
    }
}
