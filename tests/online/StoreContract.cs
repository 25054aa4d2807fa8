/*
 * Holds the tests that an IAccounts and its IDocuments must pass together; a derived class
 * supplies the two and inherits the tests. A test signs up its players with SignUp, which makes a
 * new address each time, and goes on with the session it gets. A write names the version it is
 * based on, with 0 for a document that does not exist yet, and returns the new version for the
 * next write. Refused checks that a call fails with an OnlineException of the expected trouble.
 */
using Kestrum.Online;

namespace Kestrum.Tests;

/// <summary>What the game relies on, whether the accounts lie in a file of its own or on a server.</summary>
public abstract class StoreContract
{
    protected const string Garage = "Cloud save", Password = "correct horse";

    /// <summary>
    /// Static, so that tests which share a server do not sign up the same address, and raised with
    /// Interlocked because tests may run at the same time.
    /// </summary>
    static int people;

    protected abstract IAccounts Accounts { get; }
    protected abstract IDocuments Documents { get; }

    [Fact]
    public async Task APlayerLeavesAndFindsEverythingElsewhere()
    {
        SignedIn here = await SignUp();
        Assert.Null(await Documents.Read(here.Session, Garage, default));
        // No document reads as null and has version 0, the very number that the first write must
        // be based on.
        Assert.Equal(0, await Documents.GetVersion(here.Session, Garage, default));

        // Quotes, a letter outside ASCII and an empty value must come back unchanged; the empty
        // one may not turn into a missing field.
        var fields = new Dictionary<string, string> { ["Kestrum.Player"] = """{"name":"Ännchen \" O'Neil"}""", ["empty"] = "" };
        long version = await Documents.Write(here.Session, Garage, fields, 0, default);

        // Blanks around the address and its capitals must not matter, or the player would seem to
        // have no account.
        SignedIn there = await Accounts.SignIn($" {here.Name.ToUpperInvariant()} ", Password, default);
        Assert.Equal(here.UserId, there.UserId);
        Assert.NotEqual(here.Session, there.Session);
        Document found = (await Documents.Read(there.Session, Garage, default))!;
        Assert.Equal(fields, found.Fields);
        Assert.Equal(version, found.Version);
        // The two seconds below zero allow for a stored time slightly ahead of the clock read
        // here.
        Assert.InRange(DateTimeOffset.UtcNow - found.Saved, TimeSpan.FromSeconds(-2), TimeSpan.FromMinutes(1));

        await Accounts.SignOut(here.Session, default);
        await Refused(OnlineTrouble.SessionExpired, () => Documents.Read(here.Session, Garage, default));
        Assert.NotNull(await Documents.Read(there.Session, Garage, default));
    }

    [Fact]
    public async Task NobodyWritesOverWhatHeHasNotSeen()
    {
        SignedIn player = await SignUp();
        long first = await Write("a", 0), second = await Write("b", first);
        // The document stands at second, so neither the older version nor 0, which would claim
        // that there is none, may replace the "b".
        await Refused(OnlineTrouble.HasChanged, () => Write("c", first));
        await Refused(OnlineTrouble.HasChanged, () => Write("c", 0));
        Assert.Equal("b", (await Documents.Read(player.Session, Garage, default))!.Fields["text"]);

        // A garage that was deleted and made anew is another one.
        await Documents.Delete(player.Session, Garage, default);
        await Refused(OnlineTrouble.HasChanged, () => Write("c", second));
        await Write("new", 0);
        // The new document must not get a version that the deleted one had. Were the count to
        // start over, second could fit by chance and a computer that knows only the old garage
        // would write over the new one.
        await Refused(OnlineTrouble.HasChanged, () => Write("c", second));

        Task<long> Write(string text, long basedOn) => Documents.Write(player.Session, Garage, new Dictionary<string, string> { ["text"] = text }, basedOn, default);
    }

    [Fact]
    public async Task WhoDeletesHisAccountIsForgotten()
    {
        SignedIn player = await SignUp(), other = await SignUp();
        await Documents.Write(player.Session, Garage, new Dictionary<string, string> { ["text"] = "mine" }, 0, default);
        await Documents.Write(other.Session, Garage, new Dictionary<string, string> { ["text"] = "his" }, 0, default);

        await Accounts.Delete(player.Session, default);

        await Refused(OnlineTrouble.SessionExpired, () => Documents.Read(player.Session, Garage, default));
        await Refused(OnlineTrouble.NoSuchAccount, () => Accounts.SignIn(player.Name, Password, default));
        // The address is free again at once, but the new account inherits nothing from the old
        // one.
        SignedIn again = await Accounts.SignUp(player.Name, Password, default);
        Assert.Null(await Documents.Read(again.Session, Garage, default));
        Assert.Equal("his", (await Documents.Read(other.Session, Garage, default))!.Fields["text"]);
    }

    [Fact]
    public async Task ANewPasswordSignsOutEverybodyElse()
    {
        const string fresh = "staple battery";
        SignedIn player = await SignUp(), elsewhere = await Accounts.SignIn(player.Name, Password, default), other = await SignUp();
        // Only two wrong passwords are tried here, fewer than the five that would lock the player
        // out of the real change further down.
        await Refused(OnlineTrouble.WrongPassword, () => Accounts.ChangePassword(player.Session, "four horses", fresh, default));
        await Refused(OnlineTrouble.WrongPassword, () => Accounts.ChangePassword(player.Session, "", fresh, default));
        foreach (string weak in new[] { "", "football", player.Name, new('x', 129) }) await Refused(OnlineTrouble.WeakPassword, () => Accounts.ChangePassword(player.Session, Password, weak, default));
        await Refused(OnlineTrouble.SessionExpired, () => Accounts.ChangePassword("somebody", Password, fresh, default));
        // The refused changes must have had no effect: the session elsewhere is still good.
        Assert.Null(await Documents.Read(elsewhere.Session, Garage, default));

        // Ends the player's other sessions but not the one that made the change; the last line of
        // the test looks at that, and at a stranger who must not be touched.
        await Accounts.ChangePassword(player.Session, Password, fresh, default);

        await Refused(OnlineTrouble.SessionExpired, () => Documents.Read(elsewhere.Session, Garage, default));
        await Refused(OnlineTrouble.WrongPassword, () => Accounts.SignIn(player.Name, Password, default));
        elsewhere = await Accounts.SignIn(player.Name, fresh, default);
        await Accounts.SignOutOthers(player.Session, default);
        await Refused(OnlineTrouble.SessionExpired, () => Documents.Read(elsewhere.Session, Garage, default));
        foreach (SignedIn still in new[] { player, other }) Assert.Null(await Documents.Read(still.Session, Garage, default));
    }

    [Fact]
    public async Task WhoFindsAnOpenGameGuessesNoFaster()
    {
        SignedIn player = await SignUp();
        for (int i = 0; i < 5; i++) await Refused(OnlineTrouble.WrongPassword, () => Accounts.ChangePassword(player.Session, $"guess {i}", "staple battery", default));
        // Even the right password is refused after five wrong ones, so an open session gives no
        // way round the limit on signing in.
        await Refused(OnlineTrouble.TooManyTries, () => Accounts.ChangePassword(player.Session, Password, "staple battery", default));
    }

    /// <summary>
    /// Capitals do not rescue a common password, and one built from the player's own address is
    /// refused too. Invisible characters are kept out of addresses, as two accounts could otherwise
    /// look the same. With both values empty it is the address that is complained of.
    /// </summary>
    [Theory]
    [InlineData("ann@example.org", "1234", OnlineTrouble.InvalidEmailFormat)]
    [InlineData("ann.example.org", Password, OnlineTrouble.InvalidEmailFormat)]
    [InlineData("ann@example", Password, OnlineTrouble.InvalidEmailFormat)]
    [InlineData("a b@example.org", Password, OnlineTrouble.InvalidEmailFormat)]
    [InlineData("' or 1=1 --@example.org", Password, OnlineTrouble.InvalidEmailFormat)]
    [InlineData("", "", OnlineTrouble.InvalidEmailFormat)]
    [InlineData("ann\u200B@example.org", Password, OnlineTrouble.InvalidEmailFormat)]
    [InlineData("ann\u3164@example.org", Password, OnlineTrouble.InvalidEmailFormat)]
    [InlineData("ann@example.org", "horses7", OnlineTrouble.WeakPassword)]
    [InlineData("ann@example.org", "Football", OnlineTrouble.WeakPassword)]
    [InlineData("annabella@example.org", "annabella1", OnlineTrouble.WeakPassword)]
    [InlineData("taken", Password, OnlineTrouble.AccountAlreadyExists)]
    public async Task WhyThereIsNoNewAccount(string email, string password, OnlineTrouble why)
    {
        // Attributes hold only constants, so "taken" stands for an address that is signed up here
        // first.
        if (email == "taken") email = (await SignUp()).Name;
        await Refused(why, () => Accounts.SignUp(email, password, default));
    }

    [Fact]
    public async Task WhoGuessesIsLockedOut()
    {
        SignedIn player = await SignUp();
        // All at once, since that is how one would try to be faster than the count.
        OnlineTrouble[] answers = await Task.WhenAll(Enumerable.Range(0, 12).Select(async number => (await Assert.ThrowsAsync<OnlineException>(() => Accounts.SignIn(player.Name, $"guess {number}", default))).Trouble));
        // Of twelve guesses exactly five may be told that they were wrong. A store that read the
        // count first and raised it later would let more through when they run side by side.
        Assert.Equal(5, answers.Count(static answer => answer == OnlineTrouble.WrongPassword));
        await Refused(OnlineTrouble.TooManyTries, () => Accounts.SignIn(player.Name, Password, default));
        Assert.Null(await Documents.Read(player.Session, Garage, default)); // who is in stays in
    }

    [Fact]
    public async Task AStrangerFindsNoDocument()
    {
        SignedIn owner = await SignUp(), stranger = await SignUp();
        await Documents.Write(owner.Session, Garage, new Dictionary<string, string> { ["text"] = "mine" }, 0, default);
        // Sessions are compared whole and exactly: a missing last character, lower case or added
        // text is refused. The lower-case entry relies on sessions containing capital letters.
        foreach (string session in new[] { "", owner.UserId, owner.Name, "' or ''='", new string('0', 64), owner.Session[..^1], owner.Session.ToLowerInvariant(), $"{owner.Session} " + stranger.Session })
            await Refused(OnlineTrouble.SessionExpired, () => Documents.Read(session, Garage, default));
        // Names that look like paths, conditions or wildcards are plain names among the stranger's
        // own documents. Reading one gives null, and deleting what is not there is no error.
        foreach (string name in new[] { Garage, $"../{owner.UserId}/{Garage}", $"{Garage}' or user='{owner.UserId}", $"{owner.UserId}/{Garage}", "%", "*" })
        {
            Assert.Null(await Documents.Read(stranger.Session, name, default));
            await Documents.Delete(stranger.Session, name, default);
        }
        // A field called "user" is mere content and does not change whose document this is.
        await Documents.Write(stranger.Session, Garage, new Dictionary<string, string> { ["text"] = "his", ["user"] = owner.UserId }, 0, default);
        Assert.Equal("mine", (await Documents.Read(owner.Session, Garage, default))!.Fields["text"]);
    }

    [Fact]
    public async Task NobodyFillsTheDisk()
    {
        SignedIn player = await SignUp();
        await Refused(OnlineTrouble.CloudFull, () => Documents.Write(player.Session, Garage, new Dictionary<string, string> { ["text"] = new('x', 2_000_000) }, 0, default));
        int written = 0;
        await Refused(OnlineTrouble.CloudFull, async () =>
        {
            // The count rises only after a write succeeds, so 8 means that eight documents fit and
            // the ninth was refused. The bound of 100 ends the loop if nothing is ever refused.
            for (; written < 100; written++) await Documents.Write(player.Session, $"document {written}", new Dictionary<string, string>(), 0, default);
        });
        Assert.Equal(8, written);

        // Many large ones: the versions before make room, and then it is enough.
        SignedIn hoarder = await SignUp();
        var large = new Dictionary<string, string> { ["text"] = new('x', 1_900_000) };
        long version = 0;
        for (int i = 0; i < 3; i++) version = await Documents.Write(hoarder.Session, Garage, large, version, default);
        for (int i = 0; i < 5; i++) await Documents.Write(hoarder.Session, $"document {i}", large, 0, default);
        // The garage and five documents make six of 1,900,000 characters, 11,400,000 in all. A
        // seventh is refused though eight documents are allowed, so it is the total size that
        // counts here.
        await Refused(OnlineTrouble.CloudFull, () => Documents.Write(hoarder.Session, "one more", large, 0, default));
        // Neither making room nor the refusal may touch the current version of the garage.
        Assert.Equal(version, await Documents.GetVersion(hoarder.Session, Garage, default));
    }

    protected Task<SignedIn> SignUp() => Accounts.SignUp($"player{Interlocked.Increment(ref people)}@example.org", Password, default);

    /// <summary>
    /// ThrowsAsync accepts exactly OnlineException, so an error of the database or of the network
    /// that slips through fails the test.
    /// </summary>
    protected static async Task Refused(OnlineTrouble why, Func<Task> what) => Assert.Equal(why, (await Assert.ThrowsAsync<OnlineException>(what)).Trouble);
}
