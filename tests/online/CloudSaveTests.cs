/*
 * Runs the game's cloud save against one OnlineStore in a temporary folder, with a Computer for
 * each machine of the player. Computers share the store and the folder of keys but have save
 * folders of their own; two with the same name share a save folder too, which is how a restart is
 * played. Tasks of an account are finished by Do, which turns the test stage step by step until
 * the answer is there. store.Line is the connection: null lets calls through, and a function may
 * hold or break them.
 */
using Kestrum.Online;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>One player with several computers, and a line between them that does what lines do.</summary>
public sealed class CloudSaveTests : IDisposable
{
    const string Email = "ann@example.org", Password = "four horses";

    readonly TestStage test = new();
    readonly string folder = Directory.CreateTempSubdirectory("kestrum-cloud-").FullName;
    readonly OnlineStore store;

    public CloudSaveTests() => store = new OnlineStore(Path.Combine(folder, "players.db"));

    public void Dispose()
    {
        Microsoft.Data.Sqlite.SqliteConnection.ClearAllPools();
        test.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void TheGarageIsThereOnTheNextComputer()
    {
        Computer first = new(this, "first", money: 500), second = new(this, "second", money: 10);
        Assert.Null(Do(first.Account.TrySignUpEmail(Email, Password, default)));
        Assert.Null(Do(first.Account.LoadSavesForCurrentUser(other: false, default)).Found);
        Assert.Null(first.Save());

        Assert.Null(Do(second.Account.TrySignInEmail(Email, Password, default)));
        Assert.False(second.Account.TrySaveIfLoggedIn()); // he has not chosen yet
        CloudLoadedData there = Do(second.Account.LoadSavesForCurrentUser(other: false, default)).Found!;
        Assert.Equal(500, there.GetGPD()!.moneyAmount);
        GlobalPlayerData known = second.Player;
        Assert.Null(Do(second.Account.ApplySavesFromCloud(there, isOther: false, default)));
        Assert.Same(known, second.Player); // whoever had the record goes on with it
        Assert.Equal(500, known.moneyAmount);
        // The cloud's record came from the first computer with Low, so High shows that applying it
        // passed over this field.
        Assert.Equal(EQuality.High, known.quality); // that is the computer's

        // The first one goes on without having heard of it.
        second.Player.moneyAmount = 900;
        Assert.Null(second.Save());
        // The first computer last saw the version with 500, and the cloud has since gone on to
        // 900, so its 501 must be refused and not written over the 900.
        first.Player.moneyAmount = 501;
        Assert.Equal(OnlineTrouble.HasChanged, first.Save());
        Assert.True(first.Account.MustChoose && new Computer(this, "first").Account.MustChoose); // after a restart too
        there = Do(first.Account.LoadSavesForCurrentUser(other: false, default)).Found!;
        Assert.Equal(900, there.GetGPD()!.moneyAmount);
        // The 501 becomes the cloud's main copy and the 900 moves to the other one. That makes a
        // version which the second computer has not seen, hence HasMovedOn below.
        Assert.Null(Do(first.Account.KeepLocalData(there, default)));

        // And what he did not choose is not lost.
        Assert.Equal(900, Do(first.Account.LoadSavesForCurrentUser(other: true, default)).Found!.GetGPD()!.moneyAmount);
        Assert.True(Do(second.Account.HasMovedOn(default)));
    }

    [Fact]
    public void ACutLineLosesNothingAndAsksNothing()
    {
        Computer here = SignedUp();
        store.Line = Cut(onTheWayBack: true);
        // This write reaches the store and only the answer is lost, so the cloud holds the 2 while
        // the game hears Offline.
        here.Player.moneyAmount = 2;
        Assert.Equal(OnlineTrouble.Offline, here.Save());
        store.Line = Cut(onTheWayBack: false);
        here.Player.moneyAmount = 3;
        Assert.Equal(OnlineTrouble.Offline, here.Save());
        store.Line = null;
        here.Player.moneyAmount = 4;

        here = new Computer(this, "here"); // the game was started again meanwhile
        here.Player.moneyAmount = 4;
        // The version made by the write whose answer was lost must be known as this computer's
        // own, even after a restart; otherwise the player would be asked to choose between his own
        // saves.
        Assert.False(Do(here.Account.HasMovedOn(default)));
        Assert.Null(here.Save());
        Assert.Equal(4, Do(here.Account.LoadSavesForCurrentUser(other: false, default)).Found!.GetGPD()!.moneyAmount);
    }

    [Fact]
    public void WhoSignsOutLeavesTheLastMinuteThere()
    {
        Computer here = SignedUp();
        here.Player.moneyAmount = 33;
        // Only the disk has the 33 after this, so it can reach the next computer only if
        // TrySignOut sends it.
        here.Saves.SaveAll();
        Task goes = here.Account.TrySignOut(default);
        Do(goes.ContinueWith(static _ => 0));
        Assert.Equal(ESignInStatus.Not, here.Account.CurrentSignInMode);

        var next = new Computer(this, "next");
        Do(next.Account.TrySignInEmail(Email, Password, default));
        Assert.Equal(33, Do(next.Account.LoadSavesForCurrentUser(other: false, default)).Found!.GetGPD()!.moneyAmount);
    }

    [Fact]
    public void WhatCannotBeReadNowIsNotTakenForNothing()
    {
        SignedUp(money: 700);
        var next = new Computer(this, "next", money: 1);
        Assert.Null(Do(next.Account.TrySignInEmail(Email, Password, default)));
        store.Line = Cut(onTheWayBack: true);
        Assert.Equal((null, OnlineTrouble.Offline), Do(next.Account.LoadSavesForCurrentUser(other: false, default)));
        store.Line = null;
        // After the failed load it is unknown whether the cloud holds anything. Were that taken
        // for an empty cloud, the 1 would be written over the 700; so Save returns null, having
        // sent nothing.
        Assert.False(next.Account.TrySaveIfLoggedIn());
        Assert.Null(next.Save());
        Assert.Equal(700, Do(next.Account.LoadSavesForCurrentUser(other: false, default)).Found!.GetGPD()!.moneyAmount);
    }

    [Fact]
    public void WhoCallsOffIsLeftAlone()
    {
        var here = new Computer(this, "here");
        store.Line = static (_, token) => Task.Delay(Timeout.Infinite, token);
        using var calledOff = new CancellationTokenSource();
        Task<OnlineTrouble?> signIn = here.Account.TrySignInEmail(Email, Password, calledOff.Token);
        test.Run(3);
        calledOff.Cancel();
        Assert.Equal(OnlineTrouble.Cancelled, Do(signIn));
        Assert.Equal(ESignInStatus.Not, here.Account.CurrentSignInMode);
    }

    /// <summary>
    /// Four of these records can be spared: whether malformed or of an unknown type, they do not
    /// keep the 700 from arriving. The cars and the player's record cannot: if either is
    /// unreadable, applying ends as CloudUnreadable and the local 1 stays.
    /// </summary>
    [Theory]
    [InlineData("Kestrum.CoreData.GlobalStats", "not a record", true)]
    [InlineData("Kestrum.CoreData.PlayerBonuses", "[1, 2]", true)]
    [InlineData("Kestrum.Racing.CareerData", """{"chapters":7}""", true)]
    [InlineData("Kestrum.OfNewerGames", "{}", true)]
    [InlineData("Kestrum.Gameplay.Car.PlayerCarsData", "{{{", false)]
    [InlineData("Kestrum.CoreData.GlobalPlayerData", "", false)]
    public void ABadRecordKeepsNobodyFromHisGarage(string name, string text, bool isReadable)
    {
        Computer here = SignedUp(money: 700);
        Session session = here.File.Read()!;
        Document document = Do(store.Read(session.Who.Session, CloudSaveSystem.Garage, default))!;
        document.Fields[name] = text;
        // Written straight to the store, past the game, and based on the version just read, since
        // an older one would be refused.
        Do(store.Write(session.Who.Session, CloudSaveSystem.Garage, document.Fields, document.Version, default));

        var next = new Computer(this, "next", money: 1);
        Do(next.Account.TrySignInEmail(Email, Password, default));
        CloudLoadedData there = Do(next.Account.LoadSavesForCurrentUser(other: false, default)).Found!;
        Assert.Equal(isReadable ? null : OnlineTrouble.CloudUnreadable, Do(next.Account.ApplySavesFromCloud(there, isOther: false, default)));
        Assert.Equal(isReadable ? 700 : 1, next.Player.moneyAmount);
    }

    [Fact]
    public void TheSavesOpenNoAccount()
    {
        Computer here = SignedUp();
        string session = here.File.Read()!.Who.Session;
        foreach (string file in Directory.GetFiles(here.Folder)) Assert.DoesNotContain(session, File.ReadAllText(file));
        Assert.DoesNotContain(test.Log, line => line.Contains(session) || line.Contains(Password));
        Assert.Equal(here.Account.CurrentUserId, here.Player.AuthID);

        // The key is kept outside the save folder, so a session file read with another folder of
        // keys gives null.
        Assert.NotNull(new SessionFile(here.Folder, Path.Combine(folder, "keys")).Read());
        Assert.Null(new SessionFile(here.Folder, Path.Combine(folder, "another computer")).Read());
        // Nor is it shown to another server.
        Assert.Equal(ESignInStatus.Not, new CloudSaveSystem(store, store, here.Saves, here.File, "https://elsewhere.example").CurrentSignInMode);

        // Whoever writes another name into his record is still himself.
        here.Player.AuthID = "somebody else";
        // SaveAll raises Saving, and its handler calls Account.Sign, which puts the account's own
        // id back.
        Assert.Null(here.Save());
        Assert.Equal(here.Account.CurrentUserId, here.Player.AuthID);
    }

    /// <summary>
    /// The load is needed although the cloud is empty: until a computer has seen what is there,
    /// Save sends nothing and still returns null.
    /// </summary>
    Computer SignedUp(float money = 1)
    {
        var here = new Computer(this, "here", money);
        Assert.Null(Do(here.Account.TrySignUpEmail(Email, Password, default)));
        Do(here.Account.LoadSavesForCurrentUser(other: false, default));
        Assert.Null(here.Save());
        return here;
    }

    /// <summary>
    /// Breaks one direction only: with onTheWayBack true a request, isAnswer false, passes, and the
    /// answer, isAnswer true, throws Offline.
    /// </summary>
    static Func<bool, CancellationToken, Task> Cut(bool onTheWayBack) => (isAnswer, _) => isAnswer == onTheWayBack ? throw new OnlineException(OnlineTrouble.Offline) : Task.CompletedTask;

    /// <summary>Plays on until it is done.</summary>
    T Do<T>(Task<T> task)
    {
        // A round sleeps at least a millisecond, so a lost answer fails the test after some 20
        // seconds instead of hanging it.
        for (int waited = 0; !task.IsCompleted; waited++)
        {
            Assert.True(waited < 20_000, "there is no answer");
            test.Run(1);
            Thread.Sleep(1);
        }
        return task.Result;
    }

    sealed class Computer
    {
        readonly CloudSaveTests home;

        public Computer(CloudSaveTests home, string name, float money = 0)
        {
            this.home = home;
            Folder = Path.Combine(home.folder, name);
            Saves = new DataService(new SaveFolder(Folder));
            // The money counts only where the folder holds no record yet; a Computer made again
            // under the same name goes on with what was saved.
            Saves.GetOrLoad(() => new GlobalPlayerData { moneyAmount = money, firstLaunchHappened = true, quality = name == "second" ? EQuality.High : EQuality.Low });
            Saves.GetOrLoad<PlayerCarsData>();
            Saves.GetOrLoad<GlobalStats>();
            File = new SessionFile(Folder, Path.Combine(home.folder, "keys"));
            Account = new CloudSaveSystem(home.store, home.store, Saves, File, "here");
            Saves.Saving += () => Account.Sign(Player);
        }

        public string Folder { get; }
        public DataService Saves { get; }
        public SessionFile File { get; }
        public CloudSaveSystem Account { get; }
        public GlobalPlayerData Player => Saves.GetData<GlobalPlayerData>()!;

        public OnlineTrouble? Save()
        {
            Saves.SaveAll();
            return home.Do(Account.Save(default));
        }
    }
}
