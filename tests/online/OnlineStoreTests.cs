/*
 * Runs the inherited contract directly on an OnlineStore, and adds what shows only there: the
 * bytes in its files and the passing of time. The overrides of Accounts and Documents lead the
 * inherited tests to the store. Test instances are made anew for each test, so the folder, the
 * clock and the database are never shared between tests. Noon adds Passed to the real time, and a
 * test lets months go by with one addition.
 */
using Kestrum.Online;

namespace Kestrum.Tests;

public sealed class OnlineStoreTests : StoreContract, IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kestrum-store-").FullName;
    readonly Noon clock = new();
    readonly OnlineStore store;

    public OnlineStoreTests() => store = new OnlineStore(Path.Combine(folder, "players.db"), clock);

    protected override IAccounts Accounts => store;
    protected override IDocuments Documents => store;

    [Fact]
    public async Task NothingOfAPlayerStaysInTheFile()
    {
        SignedIn player = await SignUp();
        await Documents.Write(player.Session, Garage, new Dictionary<string, string> { ["text"] = "a line that nobody else would write" }, 0, default);
        string[] secrets = [Password, player.Session];
        Assert.DoesNotContain(secrets, Stored().Contains);
        // Shows that Stored does see fresh writes; without this the absence of the secrets would
        // prove nothing.
        Assert.Contains("a line that nobody else would write", Stored());

        await Accounts.Delete(player.Session, default);

        Assert.Equal(0, store.CountAll());
        // Stored reads raw bytes, so rows that are deleted but still lie in unused pages or in a
        // journal would be found here.
        Assert.DoesNotContain(new[] { player.Name, player.UserId, "a line that nobody else would write" }, Stored().Contains);
    }

    [Fact]
    public async Task TheDoorOpensAgainAndASessionEnds()
    {
        SignedIn player = await SignUp();
        for (int i = 0; i < 5; i++) await Refused(OnlineTrouble.WrongPassword, () => Accounts.SignIn(player.Name, "guess", default));
        await Refused(OnlineTrouble.TooManyTries, () => Accounts.SignIn(player.Name, Password, default));
        // The tries are counted by where they come from as well, so a stranger's five guesses do
        // not shut the player out at his own computer.
        await store.SignIn(player.Name, Password, "from his own computer", default);
        clock.Passed += TimeSpan.FromMinutes(16);
        await Accounts.SignIn(player.Name, Password, default);
        clock.Passed += TimeSpan.FromDays(181);
        await Refused(OnlineTrouble.SessionExpired, () => Documents.Read(player.Session, Garage, default));
    }

    [Fact]
    public async Task WhatWasLeftBehindIsForgottenByTheClockOfTheStore()
    {
        SignedIn player = await SignUp();
        foreach (string name in new[] { Garage, IDocuments.Left }) await Documents.Write(player.Session, name, new Dictionary<string, string>(), 0, default);
        clock.Passed += TimeSpan.FromDays(29);
        Assert.NotNull(await Documents.Read(player.Session, IDocuments.Left, default));
        clock.Passed += TimeSpan.FromDays(2);
        // Now 31 days old, the document left behind is gone, while the garage of the same age
        // stays. Having been read on day 29 did not prolong it.
        Assert.Null(await Documents.Read(player.Session, IDocuments.Left, default));
        Assert.NotNull(await Documents.Read(player.Session, Garage, default));
    }

    [Fact]
    public async Task ASessionInDailyUseEndsAfterAYearAndTheOldestGoFirst()
    {
        SignedIn player = await SignUp();
        // The session is used on days 0, 30 and so on to 330, and the loop leaves the clock at
        // 360. With the ten days below it is 370 days old but only 40 days idle, so it is age that
        // ends it.
        for (int month = 0; month < 12; month++, clock.Passed += TimeSpan.FromDays(30)) await Documents.GetVersion(player.Session, Garage, default);
        clock.Passed += TimeSpan.FromDays(10);
        await Refused(OnlineTrouble.SessionExpired, () => Documents.GetVersion(player.Session, Garage, default));

        SignedIn first = await Accounts.SignIn(player.Name, Password, default);
        // With the first that makes 21 sessions, and the oldest must give way.
        for (int i = 0; i < 20; i++) await Accounts.SignIn(player.Name, Password, default);
        await Refused(OnlineTrouble.SessionExpired, () => Documents.GetVersion(first.Session, Garage, default));
    }

    [Fact]
    public async Task AnAccountThatNobodyUsesIsForgottenWhereTheOwnerSaysSo()
    {
        // Both stores work on the same file and clock, but only this one has a limit for idle
        // accounts.
        var server = new OnlineStore(Path.Combine(folder, "players.db"), clock) { ForgetsAfter = TimeSpan.FromDays(300) };
        SignedIn gone = await SignUp(), faithful = await SignUp();
        await Documents.Write(gone.Session, Garage, new Dictionary<string, string>(), 0, default);
        clock.Passed += TimeSpan.FromDays(150);
        await Documents.GetVersion(faithful.Session, Garage, default);
        clock.Passed += TimeSpan.FromDays(160);
        await SignUp();
        await Accounts.SignIn(gone.Name, Password, default); // in a game's own file nobody is forgotten
        // It is day 620 afterwards. The account gone was last used on day 310 and is past the 300
        // days; faithful signs in just before the server's SignUp, which does the forgetting, and
        // so stays.
        clock.Passed += TimeSpan.FromDays(310);
        await Accounts.SignIn(faithful.Name, Password, default);
        await server.SignUp("late@example.org", Password, default);
        await Refused(OnlineTrouble.NoSuchAccount, () => Accounts.SignIn(gone.Name, Password, default));
        Assert.Null(await Documents.Read((await Accounts.SignUp(gone.Name, Password, default)).Session, Garage, default));
        await Accounts.SignIn(faithful.Name, Password, default);
    }

    [Fact]
    public async Task AFileThatIsNoneHasAName()
    {
        string noStore = Path.Combine(folder, "holiday.jpg");
        File.WriteAllBytes(noStore, [.. Enumerable.Repeat((byte)7, 5000)]);
        await Refused(OnlineTrouble.NoService, () => new OnlineStore(noStore).SignUp("ann@example.org", Password, default));
        await Refused(OnlineTrouble.NoService, () => new OnlineStore(Path.Combine(noStore, "players.db")).SignUp("ann@example.org", Password, default));
    }

    public void Dispose()
    {
        // Pooled connections keep the database file open, and where open files cannot be deleted
        // the next line would fail.
        Microsoft.Data.Sqlite.SqliteConnection.ClearAllPools();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The store may still have its files open, hence the wide sharing. Latin1 makes one character
    /// of each byte, so binary pages can be searched for plain ASCII text.
    /// </summary>
    string Stored() => string.Concat(Directory.GetFiles(folder).Select(file =>
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        return new StreamReader(stream, System.Text.Encoding.Latin1).ReadToEnd();
    }));

    sealed class Noon : TimeProvider
    {
        public TimeSpan Passed;
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Passed;
    }
}
